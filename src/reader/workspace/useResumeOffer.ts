import { useEffect, useRef, useState } from 'react'
import { furthestPageIn, isPositionInVolume, readReadingPosition, saveReadingPosition } from '@/books/store/positions'
import { flushReadingPositionNotices } from '@/books/store/readingVersion'
import { useDelayedWrite } from '@/ui/activity/useDelayedWrite'
import type { OpenVolume } from '../notes/store/useReaderNotes'

/** Each save writes to localStorage twice, which is too slow to do for every page that flies past. */
const saveDelayMs = 800
const firstPageStayMs = 4000
const offerLifeMs = 4000

/**
 * Stores where the student is in a textbook, and offers the page at which they stopped last time. `onPageReached` is
 * told the page in every file.
 */
export function useResumeOffer(
  bookId: string,
  volume: OpenVolume | null,
  page: number,
  onPageReached?: (page: number) => void,
) {
  const [stored] = useState(() => readReadingPosition(bookId))
  const isTextbook = volume !== null
  const resourceId = volume?.resourceId ?? null
  const firstVolumeId = volume?.firstVolumeId ?? null

  const [furthest, setFurthest] = useState(() => furthestPageIn(stored, resourceId, firstVolumeId))
  if (page > furthest) setFurthest(page)

  const { schedule } = useDelayedWrite(() => {
    onPageReached?.(page)
    if (!isTextbook) return
    saveReadingPosition(bookId, { page, furthest, resourceId }, firstVolumeId)
    // The student has paused or is leaving, so the screens that show the place may as well hear of it now.
    flushReadingPositionNotices()
  })
  const hasMoved = useRef(false)
  useEffect(() => {
    hasMoved.current ||= page !== 1
    if (hasMoved.current) return schedule(saveDelayMs)
    // A book opens on page 1 by itself, which must not overwrite a stored place.
    if (stored || !isTextbook) return
    const timer = setTimeout(schedule, firstPageStayMs, 0)
    return () => clearTimeout(timer)
  }, [isTextbook, page, stored, schedule])

  const storedPage = isTextbook && stored && isPositionInVolume(stored, resourceId, firstVolumeId) ? stored.page : 1
  const [isOffered, setIsOffered] = useState(storedPage > 1)
  // A student who is on that page needs no offer, also after reading on from it.
  if (isOffered && page === storedPage) setIsOffered(false)
  useEffect(() => {
    const timer = setTimeout(setIsOffered, offerLifeMs, false)
    return () => clearTimeout(timer)
  }, [])

  return {
    furthest: isTextbook ? furthest : page,
    resumePage: isOffered ? storedPage : null,
    dismissResume: () => setIsOffered(false),
  }
}
