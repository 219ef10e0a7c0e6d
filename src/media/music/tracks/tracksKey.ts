import type { QueryClient } from '@tanstack/react-query'

// This file stands alone because the first screen, which follows the changes on the server, needs no more of the music.

export const focusTracksKey = ['focus-music', 'tracks'] as const

export const invalidateFocusTracks = (client: QueryClient) => client.invalidateQueries({ queryKey: focusTracksKey })
