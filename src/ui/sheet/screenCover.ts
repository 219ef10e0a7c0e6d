import { createContext, useSyncExternalStore } from 'react'
import { createEmitter } from '@/core/emitter'

let holds = 0
const changes = createEmitter()

function change(by: number) {
  holds += by
  changes.emit()
}

/** Marks the screen as covered by a sheet or an overlay, which pauses its animations. Returns its cleanup. */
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

/** Provides a function that marks the enclosing sheet as covered and returns its cleanup. It is null outside sheets. */
export const SheetCoverContext = createContext<(() => () => void) | null>(null)
