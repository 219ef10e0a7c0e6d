import { useEffect, useState } from 'react'
import { AnimatePresence, m } from '@/ui/motion/m'
import { clearVideoTrial, useBackdropSheetState } from '../videos/backdropSheetState'
import { useFocusVideos } from '../videos/videoQueries'
import { TrialPillView } from './TrialPillView'

/** Counts down the seconds for which a locked video can be watched, and ends the trial. */
export function TrialPill({ className }: { className?: string }) {
  const { trial, open } = useBackdropSheetState()
  const videos = useFocusVideos().data?.videos
  const [now, setNow] = useState(Date.now)

  useEffect(() => {
    if (!trial) return
    const timer = setInterval(() => {
      if (Date.now() >= trial.until) clearVideoTrial()
      else setNow(Date.now())
    }, 1000)
    return () => clearInterval(timer)
  }, [trial])

  const video = trial && videos?.find(({ id }) => id === trial.id)
  return (
    <AnimatePresence>
      {video && !open && (
        <m.div
          key="trial"
          initial={{ opacity: 0, y: -6 }}
          animate={{ opacity: 1, y: 0 }}
          exit={{ opacity: 0, y: -8, scale: 0.97 }}
          transition={{ duration: 0.3, ease: 'easeOut' }}
          className="pointer-events-auto max-w-full"
        >
          <TrialPillView video={video} until={trial.until} now={now} className={className} />
        </m.div>
      )}
    </AnimatePresence>
  )
}
