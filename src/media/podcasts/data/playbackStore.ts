import { z } from 'zod'
import { create } from 'zustand'
import { persist } from 'zustand/middleware'
import { followOtherWindows, stateStorage } from '@/core/storage/stateStorage'

const podcastSpeeds = [0.75, 1, 1.25, 1.5, 2]
const mostPositions = 100
/** A podcast that was stopped this close to its beginning or its end starts afresh, in seconds. */
const beginning = 2
const end = 3

const stateSchema = z.object({
  /** Where the student stopped (`t`) and how long the sound is (`d`), in seconds. */
  positions: z.record(z.string(), z.object({ t: z.number(), d: z.number() })).catch({}),
  /** The podcasts that were heard to the end. */
  finished: z.record(z.string(), z.literal(true)).catch({}),
  speed: z.number().positive().catch(1),
})
type PlaybackState = z.infer<typeof stateSchema>

/** What the device remembers of the student's listening. An official podcast's id has a prefix of its own here. */
export const usePodcastPlaybackStore = create<PlaybackState>()(
  persist((): PlaybackState => ({ positions: {}, finished: {}, speed: 1 }), {
    name: 'velmor.podcasts.playback.v1',
    storage: stateStorage(stateSchema),
  }),
)

followOtherWindows(usePodcastPlaybackStore)

const { getState, setState } = usePodcastPlaybackStore

/** Returns where to go on, in seconds, or 0 to begin at the beginning. */
export function podcastResumePosition(id: string, { positions } = getState()) {
  const kept = Object.hasOwn(positions, id) ? positions[id] : undefined
  return kept && kept.t >= beginning && kept.t <= kept.d - end ? kept.t : 0
}

export function savePodcastPosition(id: string, t: number, d: number) {
  if (!Number.isFinite(t) || !Number.isFinite(d) || d <= 0) return
  const positions = { ...getState().positions, [id]: { t: Math.round(10 * t) / 10, d } }
  setState({ positions: Object.fromEntries(Object.entries(positions).slice(-mostPositions)) })
}

export function markPodcastFinished(id: string) {
  const { [id]: _, ...positions } = getState().positions
  setState({ positions, finished: { ...getState().finished, [id]: true } })
}

export function stepPodcastSpeed() {
  const next = podcastSpeeds.indexOf(getState().speed) + 1
  setState({ speed: podcastSpeeds[next % podcastSpeeds.length] })
}
