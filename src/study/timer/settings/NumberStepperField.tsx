/*
 * A number field with a minus and a plus button, controlled by its parent. Typing is kept in local
 * state and reaches the parent only when the field is left, while the buttons report at once. Both
 * ways end in set, which keeps the number within min and max.
 */
import { useId, useState } from 'react'
import { foldDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'
import { IconButton } from '@/ui/controls/IconButton'
import { selectOnFocus } from '@/ui/controls/selectOnFocus'
import { Icon } from '@/ui/icons/Icon'
import { leaveOnEnter } from '../../shared/leaveOnEnter'

interface NumberStepperFieldProps {
  label: string
  unit: string
  value: number
  onChange: (value: number) => void
  min: number
  max: number
  /**
   * The distance of one button press; typed numbers need not be multiples of it.
   */
  step?: number
  name: string
}

/** What was typed, as up to three Latin digits. */
const readDigits = (text: string) => foldDigits(text).replace(/\D/g, '').slice(0, 3)

export function NumberStepperField({
  label,
  unit,
  value,
  onChange,
  min,
  max,
  step = 1,
  name,
}: NumberStepperFieldProps) {
  const id = useId()
  // Null means nobody is typing and value is shown. An empty string is a field that was just
  // cleared, and it stays empty on screen instead of jumping back to value.
  const [typed, setTyped] = useState<string | null>(null)

  function set(next: number) {
    // With min 5 and max 90, a typed 3 becomes 5 and 120 becomes 90. Clamping while typing would
    // turn the first digit of 30 into 5, so it waits for commit.
    const kept = Math.min(max, Math.max(min, next))
    if (kept !== value) onChange(kept)
  }

  function commit() {
    setTyped(null)
    // A cleared field is falsy and falls back to the old value. A typed "0" is a non-empty string,
    // so it passes and is raised to min.
    if (typed) set(Number(typed))
  }

  return (
    <div className="min-w-0 rounded-vm-lg bg-raised p-2.5 inset-ring inset-ring-line holds-focus:inset-ring-2 holds-focus:inset-ring-brand-mark">
      <label htmlFor={id} className="block truncate text-center text-[11.5px] text-mut">
        {label}
      </label>
      <div className="mt-1.5 flex items-center justify-between gap-1">
        <IconButton label={`${label} کمتر`} size={30} disabled={value <= min} onClick={() => set(value - step)}>
          <Icon name="minus" size={15} strokeWidth={2.6} />
        </IconButton>
        <span className="flex min-w-0 flex-col items-center">
          <input
            ref={selectOnFocus}
            id={id}
            name={name}
            inputMode="numeric"
            autoComplete="off"
            value={toPersianDigits(typed ?? value)}
            onChange={event => setTyped(readDigits(event.target.value))}
            onBlur={commit}
            onKeyDown={leaveOnEnter}
            className="w-full bg-transparent text-center font-black text-[20px] text-ink leading-tight outline-none"
          />
          <span className="text-[10.5px] text-faint leading-tight">{unit}</span>
        </span>
        <IconButton
          label={`${label} بیشتر`}
          size={30}
          tone="brand"
          disabled={value >= max}
          onClick={() => set(value + step)}
        >
          <Icon name="plus" size={15} strokeWidth={2.6} />
        </IconButton>
      </div>
    </div>
  )
}
