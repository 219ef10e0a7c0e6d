import { type ReactNode, useState } from 'react'

/** While frozen, the screen stays as it was last drawn, whatever its parent hands it. */
export function Frozen({ when, children }: { when: boolean; children: ReactNode }) {
  const [drawn, setDrawn] = useState(children)
  if (when) return drawn
  if (drawn !== children) setDrawn(children)
  return children
}
