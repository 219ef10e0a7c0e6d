/*
 * Holds the text field for a group's name together with the rule that turns typed text into a
 * name.
 */
import type { ComponentProps } from 'react'

const shortestName = 2

/** Returns the name as it is saved, or null while it is too short for one. */
export function readGroupName(typed: string) {
  // Spaces at the ends don't count: " ab " gives "ab", while " a " gives null.
  const name = typed.trim()
  return name.length >= shortestName ? name : null
}

interface GroupNameFieldProps extends Omit<ComponentProps<'input'>, 'onChange' | 'className'> {
  value: string
  onChange: (name: string) => void
}

/**
 * The caller's props are spread first, so the settings below win over them. `onChange` hands over
 * the text, not the event.
 */
export const GroupNameField = ({ onChange, ...input }: GroupNameFieldProps) => (
  <input
    {...input}
    dir="auto"
    maxLength={24}
    autoComplete="off"
    enterKeyHint="done"
    onChange={event => onChange(event.target.value)}
    className="h-13 w-full rounded-vm-lg bg-field px-4 text-start font-bold text-[16px] text-ink outline-none inset-ring inset-ring-line-strong placeholder:font-normal placeholder:text-[14px] placeholder:text-faint focus:inset-ring-[1.5px] focus:inset-ring-brand-mark"
  />
)
