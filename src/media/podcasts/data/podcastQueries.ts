import { type QueryClient, queryOptions, useQuery } from '@tanstack/react-query'
import { ApiError } from '@/core/api/apiError'
import { askAgainAfter } from '@/core/api/askAgain'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { minuteMs } from '@/core/time/durations'
import { takingRow } from '@/ui/activity/strayTaps'
import { useScreenActive } from '@/ui/env/screenActive'
import { linkRenewalDelayMs } from '../../links'
import { isMakingStatus } from './makingProgress'
import { officialPodcastsKey } from './officialKey'
import { fetchBookPodcasts, fetchMyPodcasts, fetchOfficialPodcasts, fetchPodcast } from './podcastApi'
import type { Podcast } from './podcastRecords'
import { forgetWatchedPodcast } from './watchStore'

const recordKey = (id: string) => ['podcast', id] as const
const ownKey = ['podcasts', 'all'] as const
const bookKey = (bookId: number) => ['podcasts', 'book', bookId] as const

/** How often a podcast that is being made is asked for. */
export const makingPollMs = 2500
const makingListPollMs = 5000

/** The server no longer has the podcast, for instance because it was deleted on another device. */
export const isPodcastGone = (error: unknown) => error instanceof ApiError && error.status === 404

/** One podcast. Whatever the server answers also reaches the lists that show it. */
export const podcastQuery = (id: string) =>
  queryOptions({
    queryKey: recordKey(id),
    queryFn: async ({ client, signal }) => {
      try {
        const podcast = await fetchPodcast(id, signal)
        if (!signal.aborted) changeLists(client, podcast.book_id, list => withPodcast(list, podcast))
        return podcast
      } catch (error) {
        if (isPodcastGone(error)) dropPodcast(client, id)
        throw error
      }
    },
  })

function withPodcast(list: readonly Podcast[], podcast: Podcast) {
  const isListed = list.some(({ id }) => id === podcast.id)
  return isListed ? list.map(one => (one.id === podcast.id ? podcast : one)) : [podcast, ...list]
}

/** A list that is not cached stays so: half a list would be taken for all of it. */
function changeLists(client: QueryClient, bookId: number, change: (list: Podcast[]) => Podcast[]) {
  for (const queryKey of [ownKey, bookKey(bookId)]) {
    client.setQueryData<Podcast[]>(queryKey, list => list && change(list))
  }
}

/** Writes a record that has just come from the server wherever the podcast is shown. */
function storePodcastInCaches(client: QueryClient, podcast: Podcast) {
  client.setQueryData(recordKey(podcast.id), podcast)
  changeLists(client, podcast.book_id, list => withPodcast(list, podcast))
}

const everyListKey = [ownKey, ['podcasts', 'book']]

/**
 * Writes what a change of the student's has brought. Fetches that were already running may be older than it, so they are
 * cancelled, and the lists are asked for again.
 */
async function writeChange(client: QueryClient, id: string, write: () => void) {
  await Promise.all([recordKey(id), ...everyListKey].map(queryKey => client.cancelQueries({ queryKey })))
  write()
  for (const queryKey of everyListKey) void client.invalidateQueries({ queryKey })
}

export const adoptPodcast = (client: QueryClient, podcast: Podcast) =>
  writeChange(client, podcast.id, () => storePodcastInCaches(client, podcast))

function dropPodcast(client: QueryClient, id: string) {
  forgetWatchedPodcast(id)
  client.setQueriesData({ queryKey: ['podcasts'] }, (list: unknown) =>
    Array.isArray(list) ? list.filter((one: Podcast) => one.id !== id) : list,
  )
}

/** Removes a podcast that the student has deleted. Whoever still shows it asks the server, and learns that it is gone. */
export async function forgetPodcast(client: QueryClient, id: string) {
  const drop = takingRow(() => dropPodcast(client, id))
  await writeChange(client, id, drop)
  await client.resetQueries({ queryKey: recordKey(id) })
}

/** The cards of a list need not ask for each podcast again. One that is being made may already be further. */
function keepReady(client: QueryClient, podcasts: Podcast[]) {
  for (const podcast of podcasts) if (podcast.status === 'ready') client.setQueryData(recordKey(podcast.id), podcast)
  return podcasts
}

const isAnyMade = (list: Podcast[] | undefined) => list?.some(({ status }) => isMakingStatus(status)) ?? false

/**
 * While a podcast of the list is being made, the list is asked for again and again, but only where it is seen. Without a
 * network each of these calls would fail.
 */
function useListOptions() {
  const isActive = useScreenActive()
  return {
    staleTime: 30_000,
    refetchInterval: ({ state }: { state: { data?: Podcast[]; error: Error | null } }) =>
      isActive && (state.data ? navigator.onLine && isAnyMade(state.data) && makingListPollMs : askAgainAfter(state)),
  }
}

export const useMyPodcasts = () =>
  useQuery({
    queryKey: ownKey,
    queryFn: async ({ client, signal }) => keepReady(client, await fetchMyPodcasts(signal)),
    ...useListOptions(),
    ...failsAtOnce,
  })

/** The podcasts made from one book, which is given by its id in the catalogue. */
export const useBookPodcasts = (bookId: number | null | undefined) =>
  useQuery({
    queryKey: bookKey(bookId ?? -1),
    queryFn: async ({ client, signal }) => keepReady(client, await fetchBookPodcasts(bookId as number, signal)),
    enabled: typeof bookId === 'number',
    ...useListOptions(),
    ...failsAtOnce,
  })

const officialQuery = queryOptions({
  queryKey: officialPodcastsKey,
  queryFn: ({ signal }) => fetchOfficialPodcasts(signal),
  staleTime: 10 * minuteMs,
  // The links in the list end, also while the student only looks at it.
  refetchInterval: ({ state }) => (state.data ? linkRenewalDelayMs(state.data.expires_at ?? '') : askAgainAfter(state)),
  ...failsAtOnce,
})

export const useOfficialPodcasts = () => useQuery(officialQuery)

/** Fetches a link afresh for a player whose own has ended. Fails at once without a network. */
export const renewPodcastLink = async (client: QueryClient, id: string) =>
  (await client.fetchQuery({ ...podcastQuery(id), staleTime: 0, retry: false, networkMode: 'always' })).audio_url

export const renewOfficialLink = async (client: QueryClient, id: string) => {
  const list = await client.fetchQuery({ ...officialQuery, staleTime: 0, retry: false })
  return list.podcasts.find(podcast => podcast.id === id)?.url ?? null
}
