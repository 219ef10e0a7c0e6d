import { createContext, useSyncExternalStore } from 'react'

let holds = 0
const listeners = new Set<() => void>()

function change(by: number) {
  holds += by
  for (const listener of [...listeners]) listener()
}

/** Says that a sheet or an overlay covers the screen, which then rests its animations. Gives the release. */
export function holdScreenCover() {
  let isHeld = true
  change(1)
  return () => {
    if (isHeld) change(-1)
    isHeld = false
  }
}

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}

export const useScreenCovered = () =>
  useSyncExternalStore(
    subscribe,
    () => holds > 0,
    () => false,
  )

/** Marks the enclosing sheet as covered and gives the release; null outside sheets. */
export const SheetCoverContext = createContext<(() => () => void) | null>(null)
