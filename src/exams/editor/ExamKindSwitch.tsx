/*
 * Shows the exam kinds as a row of radio buttons, the chosen one tinted in its own colour, and
 * reports a tap to the caller, who holds the value.
 */
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { CustomExam } from '../data/examRecords'
import { examKindStyles, examKinds } from '../examLabels'

interface ExamKindSwitchProps {
  value: CustomExam['kind']
  onChange: (kind: CustomExam['kind']) => void
}

export const ExamKindSwitch = ({ value, onChange }: ExamKindSwitchProps) => (
  <div role="radiogroup" aria-label="نوع امتحان" className="flex gap-2">
    {examKinds.map(({ key, label }) => {
      // The colour must be a hex value of six digits, because the tint is made by adding two more
      // for the opacity: #336699 would become #33669924, about 14% opaque.
      const { icon, color } = examKindStyles[key]
      const isChosen = key === value
      return (
        <button
          key={key}
          type="button"
          role="radio"
          aria-checked={isChosen}
          onClick={() => onChange(key)}
          className={mergeClassNames(
            'press-95 flex h-17 min-w-0 flex-1 flex-col items-center justify-center gap-1 rounded-vm-lg font-extrabold text-[12.5px]',
            isChosen ? 'text-ink' : 'bg-surf text-mut inset-ring inset-ring-line hover:text-ink',
          )}
          style={isChosen ? { background: `${color}24`, boxShadow: `inset 0 0 0 1.5px ${color}` } : undefined}
        >
          <Icon name={icon} size={20} color={color} />
          {label}
        </button>
      )
    })}
  </div>
)
