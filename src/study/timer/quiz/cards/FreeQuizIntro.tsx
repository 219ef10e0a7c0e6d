import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { Badge } from '@/ui/surfaces/Badge'
import type { FreeFocusQuiz } from '../../../data/afterRound/freeFocusQuiz'
import type { FreeQuizPhase } from '../freeQuizRules'
import { freeQuizTitle, quizScope } from '../freeQuizTexts'
import { BookLine } from './BookLine'

export interface FreeQuizIntroProps {
  phase: FreeQuizPhase
  /** Null while the server is asked whether there is a quiz. */
  data: FreeFocusQuiz | null
  /** True when the round was about one chapter. */
  topical: boolean
  name: string
  sub: string
  book: BookRecord | null
  busy: boolean
  error: string | null
  onStart: () => void
}

const usualCount = 3

/** What the free quiz is about and what it brings, with the button that starts it. */
export function FreeQuizIntro({ phase, data, topical, name, sub, book, busy, error, onStart }: FreeQuizIntroProps) {
  const count = data?.count ?? usualCount
  return (
    <>
      <p className="flex min-h-6 items-center gap-2.5 pe-8 font-bold text-[12px] text-mut">
        <Badge tone="brand" icon={<Icon name="gift" size={13} />} className="px-2.5 py-1 text-[11.5px]">
          رایگانِ امروز
        </Badge>
        <span className="flex min-w-0 items-center gap-1">
          <Icon name="check" size={13} strokeWidth={3} className="shrink-0 text-brand-text" />
          <span className="truncate">دور تمرکز تموم شد</span>
        </span>
      </p>
      <h2 className="font-black text-[18px] leading-8">{freeQuizTitle(count, topical)}</h2>
      <BookLine book={book} name={name} sub={sub} />
      <div className="flex items-center justify-between gap-3 rounded-vm-lg bg-sunk px-3 py-2.5">
        <span aria-hidden className="flex min-w-0 flex-wrap gap-1.5">
          {Array.from({ length: count }, (_, index) => (
            <span
              key={index}
              className="grid size-9 place-items-center rounded-vm-sm border-[1.5px] border-line-strong border-dashed font-extrabold text-[13px] text-mut"
            >
              <span className="label-middle leading-none">{toPersianDigits(index + 1)}</span>
            </span>
          ))}
        </span>
        <Reward data={data} />
      </div>
      <FieldError>{error}</FieldError>
      <div aria-live="polite">
        {phase === 'preparing' ? (
          <Button block variant="tonal" size="lg" loading className="px-3 text-[12.5px] opacity-100">
            dazo داره سؤال‌های این {quizScope(topical)} رو می‌نویسه…
          </Button>
        ) : (
          <Button
            isFinal
            block
            size="lg"
            loading={busy}
            disabled={phase === 'hold'}
            trailing={<Icon name="fwd" size={18} strokeWidth={2.6} />}
            onClick={onStart}
          >
            بزن بریم
          </Button>
        )}
      </div>
    </>
  )
}

function Reward({ data }: { data: FreeFocusQuiz | null }) {
  if (!data) {
    return (
      <span className="flex flex-col items-end gap-1.5">
        <Skeleton rounded="full" className="h-4 w-20" />
        <Skeleton rounded="full" className="h-3 w-14" />
      </span>
    )
  }
  if (!data.reward) return <span className="shrink-0 font-bold text-[12.5px] text-mut">بدون ولمور</span>
  return (
    <span className="flex shrink-0 flex-col items-end">
      <span className="flex items-center gap-1 font-extrabold text-[13.5px] text-gold-text">
        <AfarinCoin size={17} />
        <bdi dir="ltr">+{toPersianDigits(data.reward)}</bdi> آفرین
      </span>
      <span className="text-[11px] text-mut">هر جواب درست</span>
    </span>
  )
}
