import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { MemoryOption } from '../data/memoryRecords'
import { ChoiceChip } from './ChoiceChip'
import { usePicks } from './usePicks'

interface OptionChipsProps {
  options: readonly MemoryOption[]
  multi: boolean
  maxPick: number
  busy: boolean
  onPick: (ids: readonly string[]) => void
}

/** The answers to a question. A single one is sent with its tap, several with a button. */
export function OptionChips({ options, multi, maxPick, busy, onPick }: OptionChipsProps) {
  const { picks, toggle } = usePicks({ multi, max_pick: maxPick })

  function choose(id: string) {
    if (busy) return
    toggle(id)
    if (!multi) onPick([id])
  }

  return (
    <div className="flex flex-col gap-3">
      <div className="flex flex-wrap gap-2">
        {options.map(({ id, label }) => {
          const isOn = picks.includes(id)
          return (
            <ChoiceChip key={id} on={isOn} disabled={busy && !isOn} onClick={() => choose(id)}>
              {multi && (
                <Icon name="check" size={12} strokeWidth={3} className={mergeClassNames(!isOn && 'opacity-30')} />
              )}
              {label}
            </ChoiceChip>
          )
        })}
      </div>
      {multi && (
        <div className="flex items-center justify-between gap-3">
          <span className="text-[12px] text-faint">
            {picks.length > 0
              ? toPersianDigits(`${picks.length} از ${maxPick} انتخاب شد`)
              : `تا ${toPersianDigits(maxPick)}تا رو انتخاب کن`}
          </span>
          <ChoiceChip solid disabled={busy || picks.length === 0} onClick={() => onPick(picks)}>
            تأیید
          </ChoiceChip>
        </div>
      )}
    </div>
  )
}
