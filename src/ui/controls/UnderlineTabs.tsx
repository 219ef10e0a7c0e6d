import type { ReactNode } from 'react'
import { coachAttr } from '../activity/coachTarget'
import { mergeClassNames } from '../mergeClassNames'
import { SlidingIndicator } from './SlidingIndicator'
import { moveTabFocus } from './tabKeys'

interface TabOption<Value extends string = string> {
  value: Value
  label: ReactNode
  /** Shown as it is given, in a bubble after the label; 0 too. */
  count?: ReactNode
  /** The target name that guided tours look for. */
  anchor?: string
}

interface UnderlineTabsProps<Value extends string> {
  tabs: readonly TabOption<Value>[]
  value: NoInfer<Value> | null
  onChange: (value: Value) => void
  className?: string
  'aria-label'?: string
}

export function UnderlineTabs<Value extends string>({
  tabs,
  value,
  onChange,
  className,
  'aria-label': label,
}: UnderlineTabsProps<Value>) {
  return (
    <div
      role="tablist"
      aria-label={label}
      onKeyDown={moveTabFocus}
      className={mergeClassNames('relative flex min-w-0 border-line border-b', className)}
    >
      <SlidingIndicator
        index={tabs.findIndex(tab => tab.value === value)}
        count={tabs.length}
        className="rounded-t-vm-md bg-linear-to-t from-brand/11 to-75% to-transparent after:absolute after:inset-x-[18%] after:-bottom-px after:h-[3px] after:rounded-t-full after:bg-brand-mark after:shadow-[0_-2px_12px_rgb(184_240_60/60%)]"
      />
      {tabs.map(tab => {
        const selected = tab.value === value
        return (
          <button
            key={tab.value}
            {...(tab.anchor && coachAttr(tab.anchor))}
            type="button"
            role="tab"
            aria-selected={selected}
            onClick={() => onChange(tab.value)}
            className={mergeClassNames(
              'relative flex min-h-11 min-w-0 flex-1 items-center justify-center gap-1.5 rounded-t-vm-md px-1 font-extrabold text-[13.5px] transition-colors duration-200',
              selected ? 'text-ink' : 'text-faint hover:text-mut',
            )}
          >
            <span className="truncate">{tab.label}</span>
            {tab.count !== undefined && (
              <span
                className={mergeClassNames(
                  'grid h-4.5 min-w-4.5 shrink-0 place-items-center rounded-full px-1 font-black text-[10.5px] transition-colors duration-200',
                  selected ? 'bg-brand text-on-brand' : 'bg-hover text-faint',
                )}
              >
                {tab.count}
              </span>
            )}
          </button>
        )
      })}
    </div>
  )
}
