import { createContext, useSyncExternalStore } from 'react'
import { createEmitter } from '@/core/emitter'

let holds = 0
const changes = createEmitter()

function change(by: number) {
  holds += by
  changes.emit()
}

/** Says that a sheet or an overlay covers the screen, which then rests its animations. Returns its cleanup. */
export function holdScreenCover() {
  let isHeld = true
  change(1)
  return () => {
    if (isHeld) change(-1)
    isHeld = false
  }
}

export const useScreenCovered = () =>
  useSyncExternalStore(
    changes.subscribe,
    () => holds > 0,
    () => false,
  )

/** Marks the enclosing sheet as covered and gives the release; null outside sheets. */
export const SheetCoverContext = createContext<(() => () => void) | null>(null)
