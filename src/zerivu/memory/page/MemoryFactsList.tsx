import { toPersianDigits } from '@/core/format/persian'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Icon } from '@/ui/icons/Icon'
import { useForgetMemoryFact, useMemoryFacts } from '../data/memoryQueries'
import type { MemoryFact } from '../data/memoryRecords'
import { InlineConfirm } from './InlineConfirm'

/** The facts alone, for students who don't have the memory page yet. */
export function MemoryFactsList() {
  const { data: facts, isError } = useMemoryFacts()
  if (!facts) {
    return (
      <p role="status" className="py-6 text-center text-[13.5px] text-mut leading-6">
        {isError ? 'الان نتوانستم این را بخوانم. چند لحظه دیگر دوباره امتحان کن.' : 'در حال خواندن…'}
      </p>
    )
  }
  if (facts.length === 0) {
    return (
      <div className="flex flex-col items-center gap-3 py-6 text-center">
        <span className="grid size-14 place-items-center rounded-2xl bg-ember-quiet text-ember-text">
          <SparkIcon size={26} />
        </span>
        <p className="max-w-72 text-[13.5px] text-mut leading-6">
          هنوز چیزی دربارهٔ تو یادم نمانده. هرچه بیشتر با هم کار کنیم، اینجا پر می‌شود.
        </p>
      </div>
    )
  }
  return (
    <div className="flex flex-col gap-3">
      <ul className="divide-y divide-line">
        {facts.map(fact => (
          <FactRow key={fact.id} fact={fact} />
        ))}
      </ul>
      <p className="flex items-start gap-1.5 text-[12px] text-faint leading-5">
        <Icon name="lock" size={13} className="mt-1 shrink-0" />
        این‌ها فقط برای توست. مدرسه یا فروشندهٔ بسته‌ات این‌ها را نمی‌بیند.
      </p>
    </div>
  )
}

function FactRow({ fact: { id, text, confidence, times_used } }: { fact: MemoryFact }) {
  const forget = useForgetMemoryFact()
  return (
    <li className="flex items-center gap-3 py-3">
      <div className="min-w-0 flex-1">
        <p className="wrap-anywhere text-[13.5px] text-ink leading-6">{text}</p>
        <p className="text-[11.5px] text-faint">
          {confidenceLabel(confidence)}
          {times_used > 0 && ` • ${toPersianDigits(times_used)} بار به کار رفته`}
        </p>
      </div>
      <InlineConfirm
        yes="حذف کن"
        no="بی‌خیال"
        busy={forget.isPending}
        onConfirm={() => forget.mutate(id)}
        trigger={ask => (
          <button
            type="button"
            aria-label={`این درست نیست: ${text}`}
            onClick={ask}
            className="h-9 shrink-0 rounded-vm-sm px-3 font-bold text-[12.5px] text-mut inset-ring inset-ring-line-strong"
          >
            درست نیست
          </button>
        )}
      />
    </li>
  )
}

function confidenceLabel(confidence: number) {
  if (confidence >= 0.85) return 'مطمئن'
  return confidence >= 0.5 ? 'نسبتاً مطمئن' : 'حدس'
}
