/*
 * Shows the note's colour as a round button that opens a floating row of swatches. Only the open
 * state lives here; the colour comes from the parent and goes back to it through a callback. The
 * row closes on a pick, on a second press of the button or on a press anywhere outside.
 */
import { useEffect, useRef, useState } from 'react'
import { IconButton } from '@/ui/controls/IconButton'
import { useReducedMotion } from '@/ui/env/signals'
import { AnimatePresence, m } from '@/ui/motion/m'
import { fade, zoomFade } from '@/ui/motion/presets'
import { hexAlpha } from '@/ui/theme/colors'
import { type NoteColor, noteColors } from '../../state/noteColors'
import { ColorSwatches } from '../ColorSwatches'

export function NoteColorPicker({ color, onPick }: { color: NoteColor; onPick: (color: NoteColor) => void }) {
  const [isOpen, setIsOpen] = useState(false)
  const root = useRef<HTMLDivElement>(null)
  const isStill = useReducedMotion()

  useEffect(() => {
    if (!isOpen) return
    // The root also holds the button. If its press counted as outside, this would close the row
    // and the click that follows would open it again.
    const closeIfOutside = (event: Event) => root.current?.contains(event.target as Node) || setIsOpen(false)
    // Listens in the capture phase, because a press on the sketch board stops its propagation and
    // would not bubble up to the document.
    document.addEventListener('pointerdown', closeIfOutside, true)
    // The capture flag must match the one above, or the listener would stay on the document.
    return () => document.removeEventListener('pointerdown', closeIfOutside, true)
  }, [isOpen])

  const value = noteColors[color].value
  return (
    <div ref={root} className="relative flex">
      <IconButton label="رنگ یادداشت" size={36} tone="plain" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
        <span
          className="size-4.5 rounded-full border border-ink/25"
          style={{ background: value, boxShadow: `0 0 0 4px ${hexAlpha(value, 0.25)}` }}
        />
      </IconButton>
      <AnimatePresence>
        {isOpen && (
          <m.div
            variants={isStill ? fade : zoomFade}
            initial="hidden"
            animate="show"
            exit="exit"
            className="absolute -end-20 top-full z-10 mt-1.5 w-63 origin-top rounded-full bg-raised p-1 shadow-vm-float ring ring-line-strong"
          >
            <ColorSwatches
              label="رنگ یادداشت"
              chosen={color}
              onPick={picked => {
                onPick(picked)
                setIsOpen(false)
              }}
            />
          </m.div>
        )}
      </AnimatePresence>
    </div>
  )
}
