import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { useReducedMotion } from '@/ui/env/signals'
import { m } from '@/ui/motion/m'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'

export interface PanelProps {
  open: boolean
  /** The panel stands beside the pages instead of being a sheet over them. */
  docked: boolean
  onClose: () => void
}

interface PanelContainerProps extends PanelProps {
  side: 'start' | 'end'
  title: string
  maxHeight: string
  children: ReactNode
}

const columns = { start: 'w-80 border-e', end: 'w-90 border-s' }

export function PanelContainer({ docked, open, side, title, maxHeight, onClose, children }: PanelContainerProps) {
  const isStill = useReducedMotion()

  // When the tutor opens beside the reader, a docked panel may lose its place. It closes then, because as a sheet it
  // would cover the tutor that the student has just asked for.
  const [wasDocked, setWasDocked] = useState(docked)
  const close = useEffectEvent(onClose)
  useEffect(() => {
    setWasDocked(docked)
    if (wasDocked && !docked) close()
  }, [wasDocked, docked])

  if (!docked) {
    return (
      <StudyDrawer
        open={open && !wasDocked}
        onOpenChange={next => !next && onClose()}
        title={title}
        layer={200}
        maxHeight={maxHeight}
      >
        {children}
      </StudyDrawer>
    )
  }
  if (!open) return null
  return (
    <m.aside
      aria-label={title}
      initial={!isStill && { opacity: 0 }}
      animate={{ opacity: 1 }}
      transition={{ duration: 0.22 }}
      className={`flex shrink-0 flex-col border-line bg-surf pt-3 ${columns[side]}`}
    >
      {children}
    </m.aside>
  )
}

/** A sheet would hide the page that was jumped to. A docked panel stays open. */
export function closeAfterJump({ docked, onClose }: PanelProps) {
  if (!docked) onClose()
}
