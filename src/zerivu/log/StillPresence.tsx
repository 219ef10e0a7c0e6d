import { PresenceContext } from 'motion/react'
import { type ReactNode, useContext, useLayoutEffect, useMemo, useState } from 'react'

const alwaysThere = { id: 'still', isPresent: true, register: () => () => {} }

/**
 * Skips the entrances of what is there at the first drawing, if `active` is true then. What is added later enters as
 * usual.
 */
export function StillPresence({ active, children }: { active: boolean; children: ReactNode }) {
  const around = useContext(PresenceContext)
  const [isStill, setIsStill] = useState(active)
  useLayoutEffect(() => setIsStill(false), [])
  const presence = useMemo(() => {
    const base = around ?? alwaysThere
    return isStill ? { ...base, initial: false as const } : base
  }, [around, isStill])
  return <PresenceContext value={presence}>{children}</PresenceContext>
}
