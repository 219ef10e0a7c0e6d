/*
 * Draws a titled group of settings rows in a card, with a generated id that makes the heading the
 * section's accessible name.
 */
import { type ReactNode, useId } from 'react'
import { ProfileListCard } from '../ProfileSection'

export function SettingsGroup({ label, children }: { label: string; children: ReactNode }) {
  const id = useId()
  return (
    <section aria-labelledby={id} className="flex flex-col gap-2">
      <h3 id={id} className="px-1 font-bold text-[12px] text-faint">
        {label}
      </h3>
      <ProfileListCard inSheet>{children}</ProfileListCard>
    </section>
  )
}
