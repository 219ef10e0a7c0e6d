/*
 * Lays out a panel with its close button at the top and its children centred in the remaining
 * height. Closing goes through the navigation store, and the caller then passes the new `open`
 * value.
 */
import type { ReactNode } from 'react'
import { useNavStack } from '@/core/nav/navStack'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import type { TutorFrame } from '@/zerivu/entry/tutorProps'

/** A plain panel with a close button. It takes the tutor's place when the tutor itself can't be shown. */
export function PlainTutorFrame({ open, docked, layer, children }: TutorFrame & { children: ReactNode }) {
  // Closing unmounts the children, so any state they hold is lost.
  if (!open) return null
  // Undocked, the panel reaches from the left edge to the rail. Docked, the inline `left: 'auto'`
  // overrides the class `left-0`, so the fixed width is measured from the rail.
  return (
    <aside
      aria-label="dazo"
      className="absolute inset-y-0 left-0 flex flex-col bg-bg"
      style={{
        zIndex: layer,
        right: 'var(--study-rail-w)',
        ...(docked && { left: 'auto', width: 'var(--study-dock-w)', borderLeft: '1px solid var(--vm-line)' }),
      }}
    >
      <header className="px-4 pt-(--study-safe-area-top)">
        <IconButton label="بستن" onClick={() => useNavStack.getState().closeAi()}>
          <Icon name="x" />
        </IconButton>
      </header>
      <div className="my-auto">{children}</div>
    </aside>
  )
}
