import { useEffect, useState } from 'react'
import { openDrawerCount } from '@/core/history/drawerHistory'
import { mustStayInSight } from '@/notices/whenScreenIsFree'
import { findCoachTarget } from '@/ui/activity/coachTarget'
import { useSplashDone } from '@/ui/env/splashDone'
import type { GuideScreen } from './guideRecords'
import { type GuideMarks, type GuideTour, tourMarkKey, tourNeed } from './guideRecords'
import { useGuideStore } from './guideStore'
import { overlayKit } from './tour/overlayKit'
import { getActiveTour, lastTourEndAt, startTour } from './tour/tourEngine'
import { useGuideTours } from './useGuides'

const firstWaitMs = { queued: 350, following: 450, other: 900 }
const nextWaitMs = { queued: 200, other: 1000 }
/** A tour that ended so short a time ago is followed by the next one sooner. */
const followingMs = 1500

/** Starts the tour of the screen on top when the student has asked for it, or has not seen it. */
export function useScreenTour(screen: GuideScreen | null) {
  const isSplashDone = useSplashDone()
  const synced = useGuideStore(guide => guide.synced)
  const marks = useGuideStore(guide => guide.marks)
  const queued = useGuideStore(guide => guide.queued)
  const tours = useGuideTours()
  // A tour begins only when it can be drawn. On a slow line the student would have gone on to something else by then.
  const [isWanted, setWanted] = useState(false)
  const hasOverlay = overlayKit.usePart(isWanted) !== null

  useEffect(() => {
    if (!screen || !isSplashDone) return
    const choice = chooseTour(
      tours.filter(tour => tour.screen === screen),
      queued,
      synced ? marks : null,
    )
    if (!choice) return
    const isQueued = choice.mode === 'replay'
    const isFollowing = Date.now() - lastTourEndAt() < followingMs
    let timer = setTimeout(
      start,
      isQueued ? firstWaitMs.queued : isFollowing ? firstWaitMs.following : firstWaitMs.other,
    )
    function start() {
      // A book can take long to open, and until then every step would be skipped for its missing target.
      const isOpening = screen === 'reader' && !findCoachTarget('reader.page')
      const isBusy = getActiveTour() || openDrawerCount() > 0 || document.hidden || (!isQueued && mustStayInSight())
      if (isOpening || isBusy) {
        timer = setTimeout(start, isQueued ? nextWaitMs.queued : nextWaitMs.other)
        return
      }
      if (!hasOverlay) return setWanted(true)
      const { tour, mode, steps } = choice!
      if (startTour(tour, { mode, steps })) unqueueTour(tour.id)
    }
    return () => clearTimeout(timer)
  }, [screen, isSplashDone, synced, marks, queued, tours, hasOverlay])
}

/** Without the marks only a tour that was asked for can be chosen. */
function chooseTour(tours: GuideTour[], queued: string[], marks: GuideMarks | null) {
  const wanted = tours.find(({ id }) => queued.includes(id))
  if (wanted) return { tour: wanted, mode: 'replay' as const, steps: wanted.steps }
  if (!marks) return null
  for (const tour of tours) {
    const need = tour.trigger === 'screen' && tourNeed(tour, marks[tourMarkKey(tour.id)])
    if (need) return { tour, ...need }
  }
  return null
}

/** Shows the tour when its screen is next on top. */
export function queueTour(id: string) {
  const { queued } = useGuideStore.getState()
  if (!queued.includes(id)) useGuideStore.setState({ queued: [...queued, id] })
}

function unqueueTour(id: string) {
  const { queued } = useGuideStore.getState()
  if (queued.includes(id)) useGuideStore.setState({ queued: queued.filter(other => other !== id) })
}
