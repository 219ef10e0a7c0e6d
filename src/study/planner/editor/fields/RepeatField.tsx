/*
 * Chooses between a task that happens once and a weekly repeat, which is held as one number with a
 * bit for each weekday. A preset replaces the whole mask, and a weekday button flips a single bit.
 * Both go through setMask, which decides what an empty mask means.
 */
import { ChipRow, FilterChip } from '@/ui/controls/FilterChip'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { weekdayMaskLabel, weekdayNames, weekdayShortNames } from '../../../data/days/calendar'
import { weekdayMaskPresets } from '../../plannerChoices'
import type { FormProps } from '../editorForm'
import { EditorSection } from './EditorSection'

interface RepeatFieldProps extends Pick<FormProps, 'onChange'> {
  /** A weekday mask, or null for a task that happens once. */
  value: number | null
  /** An existing routine can't become a single task, so it must keep at least one weekday. */
  allowsOnce: boolean
}

/**
 * The null mask equals the value of a single task, so this chip is selected by the same comparison
 * as the presets.
 */
const once = { mask: null, label: 'یه بار' }

export function RepeatField({ value, allowsOnce, onChange }: RepeatFieldProps) {
  function setMask(mask: number | null) {
    // Switching off the last weekday gives 0, as in 4 ^ 4. This becomes null where once is
    // allowed, and is otherwise ignored, so that the day stays on.
    if (mask || allowsOnce) onChange({ repeat: mask || null })
  }

  const note = value
    ? `${weekdayMaskLabel(value)} — هر روزش جدا تیک می‌خوره.`
    : 'یه بار؛ یا روزهایی که هر هفته تکرار بشه.'
  return (
    <EditorSection icon="repeat" title="تکرار" note={note}>
      <ChipRow className="-mx-3.5 gap-1.5 px-3.5">
        {(allowsOnce ? [once, ...weekdayMaskPresets] : weekdayMaskPresets).map(({ mask, label }) => (
          <FilterChip key={label} tone="brand" selected={mask === value} onClick={() => setMask(mask)}>
            {label}
          </FilterChip>
        ))}
      </ChipRow>
      {value !== null && (
        <div role="group" aria-label="روزهای هفته" className="relative flex justify-between gap-1">
          {weekdayNames.map((name, index) => {
            // Bits follow the order of weekdayNames. A mask of 5 has bits 0 and 2, so the first
            // and third days are on, and tapping the third leaves 5 ^ 4 = 1.
            const isOn = (value & (1 << index)) !== 0
            return (
              <button
                key={name}
                type="button"
                aria-label={name}
                aria-pressed={isOn}
                onClick={() => setMask(value ^ (1 << index))}
                className={mergeClassNames(
                  'press-96 aspect-square max-w-10 flex-1 rounded-full font-extrabold text-[13px]',
                  isOn ? 'bg-brand text-on-brand' : 'text-mut inset-ring inset-ring-line-strong',
                )}
              >
                {weekdayShortNames[index]}
              </button>
            )
          })}
        </div>
      )}
    </EditorSection>
  )
}
