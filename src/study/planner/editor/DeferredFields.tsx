import { type ReactNode, useDeferredValue } from 'react'

/**
 * Renders the form's fields in the background, so that the sheet starts to slide in sooner. Until
 * then a spacer keeps the sheet at its full height.
 */
export function DeferredFields({ children }: { children: ReactNode }) {
  const isReady = useDeferredValue(true, false)
  return isReady ? children : <div className="h-170" />
}
