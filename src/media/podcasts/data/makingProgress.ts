import { clamp } from '@/core/clamp'
import type { Podcast } from './podcastRecords'

// While a podcast is being made, its bar follows the clock and not only the server's rare answers.

type Making = Pick<Podcast, 'status' | 'progress' | 'target_seconds' | 'created_at'>

export const PodcastMakingSteps = [
  { id: 'writing', label: 'نوشتن متن' },
  { id: 'voicing', label: 'ضبط صدا' },
  { id: 'ready', label: 'آماده' },
] as const

export const isMakingStatus = (status: Podcast['status']) => status !== 'ready' && status !== 'failed'

/** The current one of the three steps, and the share of the whole that the server has reported. */
export function makingStage({ status, progress }: Pick<Making, 'status' | 'progress'>) {
  const done = clamp(progress)
  switch (status) {
    case 'queued':
      return { step: 0, share: 0.04 }
    case 'writing':
      return { step: 0, share: 0.06 + 0.35 * done }
    case 'voicing':
      return { step: 1, share: 0.45 + 0.52 * done }
    case 'ready':
      return { step: 2, share: 1 }
    case 'failed':
      return { step: 0, share: 0 }
  }
}

export const expectedMakingSeconds = (targetSeconds = 30) => Math.round(30 + 0.2 * Math.max(0, targetSeconds - 30))

const elapsedSeconds = ({ created_at }: Making, now: number) => Math.max(0, now - Date.parse(created_at)) / 1000

/** Stops short of the end until the podcast is ready. */
export function shownMakingProgress(podcast: Making, now: number) {
  if (podcast.status === 'ready') return 1
  const byClock = (elapsedSeconds(podcast, now) / expectedMakingSeconds(podcast.target_seconds)) * 0.95
  return Math.min(0.95, Math.max(makingStage(podcast).share, byClock))
}

/** Null when it is almost done, and nobody can say how long that takes. */
export function makingSecondsLeft(podcast: Making, now: number) {
  if (!isMakingStatus(podcast.status)) return 0
  const left = Math.round(expectedMakingSeconds(podcast.target_seconds) - elapsedSeconds(podcast, now))
  return left >= 2 ? left : null
}
