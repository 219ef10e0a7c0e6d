import { useEffect, useRef } from 'react'
import { AnimatePresence, m } from '@/ui/motion/m'

const noticeMs = 3200

/** Tells the student something for a moment, above the composer. */
export function NoticeLine({ notice, onShown }: { notice: string | null; onShown: () => void }) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  // A newer notice has its own time, and one that was taken away needs none.
  useEffect(() => () => clearTimeout(timer.current), [notice])
  const startTimer = (movement: unknown) => {
    if (movement !== 'show') return
    clearTimeout(timer.current)
    timer.current = setTimeout(onShown, noticeMs)
  }
  return (
    <div role="status">
      <AnimatePresence mode="popLayout" initial={false}>
        {notice && (
          <m.p
            key={notice}
            className="px-4 pb-2 text-center font-bold text-[12.5px] text-ember-text"
            variants={{ hidden: { opacity: 0, y: 8 }, show: { opacity: 1, y: 0 } }}
            initial="hidden"
            animate="show"
            exit={{ opacity: 0 }}
            transition={{ duration: 0.2 }}
            onAnimationComplete={startTimer}
          >
            {notice}
          </m.p>
        )}
      </AnimatePresence>
    </div>
  )
}
