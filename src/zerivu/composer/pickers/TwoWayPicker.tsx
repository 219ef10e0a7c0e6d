/*
 * Draws a radio group as two equal columns with an indicator that slides under the chosen one. The
 * value belongs to the parent: a click or an arrow key calls onChange, and the indicator and the
 * checked state follow when the new value arrives. The chosen radio alone is in the tab order, so
 * Tab reaches the group once.
 */
import type { KeyboardEvent, ReactNode } from 'react'
import { SlidingIndicator } from '@/ui/controls/SlidingIndicator'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface TwoWayOption<Id extends string> {
  id: Id
  /** The name for screen readers. */
  name: string
  title: string
  content: ReactNode
}

interface TwoWayPickerProps<Id extends string> {
  label: string
  /**
   * Must contain an id other than value, because the key handler takes the first such option as
   * its target.
   */
  options: readonly TwoWayOption<Id>[]
  /**
   * Should match one of the options. Otherwise no radio is checked or reachable with Tab.
   */
  value: Id
  onChange: (id: Id) => void
  disabled: boolean
}

/** A small choice between two options. Any arrow key changes to the other one. */
export function TwoWayPicker<Id extends string>({ label, options, value, onChange, disabled }: TwoWayPickerProps<Id>) {
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    if (!event.key.startsWith('Arrow')) return
    // Keeps the arrow from also scrolling the page.
    event.preventDefault()
    const other = options.findIndex(({ id }) => id !== value)
    // The radios stand in the same order as the options, so the index fits both. A tabIndex of -1
    // doesn't prevent focus from code, so this works before the parent has changed the value.
    event.currentTarget.querySelectorAll<HTMLElement>('[role=radio]')[other]?.focus()
    onChange(options[other]!.id)
  }
  return (
    <div
      role="radiogroup"
      aria-label={label}
      onKeyDown={disabled ? undefined : onKeyDown}
      // The press must not take the focus from the composer's field, which would close the keyboard.
      onMouseDown={event => event.preventDefault()}
      className={mergeClassNames('rounded-full bg-ink/6 p-0.75', disabled && 'opacity-40')}
    >
      <div className="relative grid grid-cols-2">
        <SlidingIndicator
          index={options.findIndex(({ id }) => id === value)}
          count={options.length}
          className="rounded-full bg-raised shadow-vm-card inset-ring inset-ring-line"
        />
        {options.map(({ id, name, title, content }) => (
          <button
            key={id}
            type="button"
            role="radio"
            aria-checked={id === value}
            aria-label={name}
            title={title}
            tabIndex={id === value ? 0 : -1}
            disabled={disabled}
            onClick={() => id !== value && onChange(id)}
            className={mergeClassNames(
              'relative flex h-7.5 items-center justify-center gap-0.75 whitespace-nowrap rounded-full px-1.75 font-extrabold text-[12px] transition-colors duration-200 after:absolute after:-inset-y-1.5 after:inset-x-0',
              id === value ? 'text-ink' : 'text-faint hover:text-mut',
            )}
          >
            {content}
          </button>
        ))}
      </div>
    </div>
  )
}
