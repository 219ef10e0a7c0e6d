import type { QueryClient } from '@tanstack/react-query'

// This file stands alone because the first screen, which follows the changes on the server, needs no more of the podcasts.

export const officialPodcastsKey = ['podcasts', 'official'] as const

export const invalidateOfficialPodcasts = (client: QueryClient) =>
  client.invalidateQueries({ queryKey: officialPodcastsKey })
