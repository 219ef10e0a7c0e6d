import { z } from 'zod'
import { create } from 'zustand'
import { persist } from 'zustand/middleware'
import { platformName } from '@/core/android/platform'
import { apiFetch } from '@/core/api/apiFetch'
import { appVersion } from '@/core/appVersion'
import { stateStorage } from '@/core/storage/stateStorage'
import { type Announcement, announcementSchema } from './announcement'

// Holds the server's current announcement for the student. It is stored on the device, so that it also shows offline.

interface NewsState {
  owner: string | null
  item: Announcement | null
  /** The keys of the announcements that were closed since the page was loaded. */
  closed: string[]
}

const storedSchema = z.object({ owner: z.string().nullable(), item: announcementSchema.nullable() })

export const useNewsStore = create<NewsState>()(
  persist((): NewsState => ({ owner: null, item: null, closed: [] }), {
    name: 'velmor.news.v1',
    partialize: ({ owner, item }) => ({ owner, item }),
    storage: stateStorage(storedSchema),
  }),
)

export function setNewsOwner(owner: string) {
  if (useNewsStore.getState().owner !== owner) useNewsStore.setState({ owner, item: null, closed: [] })
}

const answerSchema = z.object({ announcement: announcementSchema.nullish().catch(null) })

let running: Promise<void> | null = null

/** Fetches the current announcement into the store, or clears it if there is none. Never rejects. */
export function fetchAnnouncement(): Promise<void> {
  running ??= requestAnnouncement()
    .catch(() => {})
    .finally(() => {
      running = null
    })
  return running
}

async function requestAnnouncement() {
  const { owner } = useNewsStore.getState()
  const query = new URLSearchParams({ version: appVersion, platform: platformName() })
  const { announcement } = answerSchema.parse(await apiFetch(`/api/v1/me/announcement?${query}`))
  if (useNewsStore.getState().owner === owner) useNewsStore.setState({ item: announcement ?? null })
}
