import { type ReactNode, useState } from 'react'

/** While `when` is true, it keeps rendering the last children, so that renders of the parent don't reach them. */
export function Frozen({ when, children }: { when: boolean; children: ReactNode }) {
  const [drawn, setDrawn] = useState(children)
  if (when) return drawn
  if (drawn !== children) setDrawn(children)
  return children
}
