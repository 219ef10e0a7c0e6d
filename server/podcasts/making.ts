import { expectedMakingSeconds } from '@/media/podcasts/data/makingProgress'
import type { Podcast } from '@/media/podcasts/data/podcastRecords'

type Progress = Pick<Podcast, 'status' | 'progress'>

/** The shares of the time after which a podcast is written, and then voiced. */
const writtenAt = 0.1
const voicedAt = 0.5

/** The app expects it a little later, and so it isn't late. */
export const makingSeconds = (targetSeconds: number) => expectedMakingSeconds(targetSeconds) - 3

/** Nothing is made here: the state of a podcast follows from its age. A failed one gives up when it is to be voiced. */
export function progressAt(ageMs: number, targetSeconds: number, fails: boolean): Progress {
  const share = ageMs / 1000 / makingSeconds(targetSeconds)
  if (share < writtenAt) return { status: 'queued', progress: 0 }
  if (share < voicedAt) return { status: 'writing', progress: (share - writtenAt) / (voicedAt - writtenAt) }
  if (fails) return { status: 'failed', progress: 0 }
  return share < 1
    ? { status: 'voicing', progress: (share - voicedAt) / (1 - voicedAt) }
    : { status: 'ready', progress: 1 }
}
