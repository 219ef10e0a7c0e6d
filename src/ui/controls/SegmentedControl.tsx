import type { ReactNode } from 'react'
import { mergeClassNames } from '../mergeClassNames'
import { SlidingIndicator } from './SlidingIndicator'
import { moveTabFocus } from './tabKeys'

interface SegmentOption<Value extends string = string> {
  value: Value
  label: ReactNode
  hint?: ReactNode
}

const tones = {
  neutral: { indicator: 'bg-hover', selected: 'text-ink' },
  brand: { indicator: 'bg-brand-quiet inset-ring inset-ring-brand/40', selected: 'text-brand-text' },
}

interface SegmentedControlProps<Value extends string> {
  segments: readonly SegmentOption<Value>[]
  value: NoInfer<Value> | null
  onChange: (value: Value) => void
  tone?: keyof typeof tones
  className?: string
  'aria-label'?: string
}

export function SegmentedControl<Value extends string>({
  segments,
  value,
  onChange,
  tone = 'neutral',
  className,
  'aria-label': label,
}: SegmentedControlProps<Value>) {
  return (
    <div
      role="tablist"
      aria-label={label}
      onKeyDown={moveTabFocus}
      className={mergeClassNames('min-w-0 rounded-vm-lg bg-surf p-1 shadow-vm-card', className)}
    >
      <div className="relative flex">
        <SlidingIndicator
          index={segments.findIndex(segment => segment.value === value)}
          count={segments.length}
          className={mergeClassNames('rounded-vm-md', tones[tone].indicator)}
        />
        {segments.map(segment => (
          <button
            key={segment.value}
            type="button"
            role="tab"
            aria-selected={segment.value === value}
            onClick={() => onChange(segment.value)}
            className={mergeClassNames(
              'relative min-h-10 min-w-0 flex-1 rounded-vm-md px-1 py-1.5 font-extrabold text-[12.5px] transition-colors duration-200',
              segment.value === value ? tones[tone].selected : 'text-faint hover:text-mut',
            )}
          >
            <span className="block truncate">{segment.label}</span>
            {segment.hint && (
              <span className="block truncate font-medium text-[10.5px] text-faint">{segment.hint}</span>
            )}
          </button>
        ))}
      </div>
    </div>
  )
}
