/*
 * Shows a short message near the bottom of the reader and calls `onOver` when its time is up; it
 * disappears once the parent empties `status`. The text is rendered twice, once for screen readers
 * and once for the eye.
 */
import { useEffect, useEffectEvent } from 'react'
import { useLastShown } from '@/ui/sheet/useLastShown'

const shownMs = 2600

/** It is always mounted, because a screen reader announces only changes inside a region that it already knows. */
export function StatusLine({ status, isLow, onOver }: { status: string; isLow: boolean; onOver: () => void }) {
  const text = useLastShown(status || null)
  // A new `onOver` on a later render must not restart the timer; only a changed `status` does.
  const end = useEffectEvent(onOver)
  useEffect(() => {
    if (!status) return
    const timer = setTimeout(() => end(), shownMs)
    return () => clearTimeout(timer)
  }, [status])
  return (
    <div
      className="pointer-events-none absolute inset-x-4 z-40 flex justify-center"
      style={{ bottom: `calc(${isLow ? 76 : 196}px + var(--study-safe-area-bottom))` }}
    >
      <p role="status" className="sr-only">
        {status}
      </p>
      <p
        aria-hidden="true"
        className={`rounded-vm-lg bg-black/85 px-4 py-2 text-center font-bold text-[12.5px] text-white ring ring-white/15 transition-[opacity,visibility] duration-200 ${status ? '' : 'invisible opacity-0'}`}
      >
        {text}
      </p>
    </div>
  )
}
