/*
 * Edits a whole number by typing or with a button on either side. Both ways end in report, which
 * rounds the number and keeps it between min and max. The input shows the value itself and keeps
 * no draft, so text without digits changes nothing.
 */
import { clamp } from '@/core/clamp'
import { foldDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'
import { IconButton } from '@/ui/controls/IconButton'
import { selectOnFocus } from '@/ui/controls/selectOnFocus'
import { Icon } from '@/ui/icons/Icon'
import { leaveOnEnter } from '../../../shared/leaveOnEnter'

interface NumberStepperProps {
  value: number
  min: number
  max: number
  step: number
  label: string
  onChange: (value: number) => void
}

export function NumberStepper({ value, min, max, step, label, onChange }: NumberStepperProps) {
  // With a range of 1 to 12, a typed 40 becomes 12 and a typed 0 becomes 1.
  const report = (next: number) => onChange(clamp(Math.round(next), min, max))

  function reportTyped(text: string) {
    // \D matches Persian digits as well, so they have to be folded before the rest is stripped.
    // Signs and points are dropped too, so 1.5 is read as 15.
    const digits = foldDigits(text).replace(/\D/g, '')
    if (digits) report(Number(digits))
  }

  return (
    <div role="group" aria-label={label} className="flex shrink-0 items-center">
      <IconButton label={`${label} کمتر`} size={36} disabled={value <= min} onClick={() => report(value - step)}>
        <Icon name="minus" size={16} strokeWidth={2.6} />
      </IconButton>
      <input
        // The field can't be emptied, so typing has to replace the number.
        ref={selectOnFocus}
        inputMode="numeric"
        enterKeyHint="done"
        aria-label={label}
        value={toPersianDigits(value)}
        onChange={event => reportTyped(event.target.value)}
        onKeyDown={leaveOnEnter}
        className="h-9 w-14 rounded-vm-sm bg-transparent text-center font-black text-[16px] text-ink"
      />
      <IconButton label={`${label} بیشتر`} size={36} disabled={value >= max} onClick={() => report(value + step)}>
        <Icon name="plus" size={16} strokeWidth={2.6} className="text-brand-text" />
      </IconButton>
    </div>
  )
}
