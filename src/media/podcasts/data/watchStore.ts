import { z } from 'zod'
import { create } from 'zustand'
import { persist } from 'zustand/middleware'
import { followOtherWindows, stateStorage } from '@/core/storage/stateStorage'
import { type Podcast, podcastTitle } from './podcastRecords'

const watchedSchema = z.object({
  id: z.string(),
  bookId: z.number(),
  title: z.string(),
  /** When the app began to watch it. */
  since: z.number(),
})
export type WatchedPodcast = z.infer<typeof watchedSchema>

const keptSchema = z.object({ watched: z.record(z.string(), watchedSchema) })

interface WatchState extends z.infer<typeof keptSchema> {
  /** The podcast in the podcast sheet. */
  open: string | null
}

/** The podcasts that are being made, so that the app can tell when they are ready, also after a restart. */
export const usePodcastWatchStore = create<WatchState>()(
  persist((): WatchState => ({ watched: {}, open: null }), {
    name: 'velmor.podcasts.watch.v1',
    storage: stateStorage(keptSchema),
    partialize: ({ watched }) => ({ watched }),
  }),
)

followOtherWindows(usePodcastWatchStore)

const { getState, setState } = usePodcastWatchStore

export function watchPodcast(podcast: Pick<Podcast, 'id' | 'book_id' | 'title' | 'topic'>, now = Date.now()) {
  const { watched } = getState()
  const { id, book_id } = podcast
  if (Object.hasOwn(watched, id)) return
  setState({ watched: { ...watched, [id]: { id, bookId: book_id, title: podcastTitle(podcast), since: now } } })
}

export function forgetWatchedPodcast(id: string) {
  const { [id]: gone, ...others } = getState().watched
  if (gone) setState({ watched: others })
}

export const openPodcastSheet = (id: string | null) => setState({ open: id })

const visibleCards = new Map<string, number>()

/** Each card says when it comes on screen and when it leaves, because several may show the same podcast. */
export function setPodcastCardVisible(id: string, visible: boolean) {
  const count = (visibleCards.get(id) ?? 0) + (visible ? 1 : -1)
  if (count > 0) visibleCards.set(id, count)
  else visibleCards.delete(id)
}

export const isPodcastCardVisible = (id: string) => visibleCards.has(id)
