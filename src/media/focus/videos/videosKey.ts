import type { QueryClient } from '@tanstack/react-query'

export const focusVideosKey = ['focus-video', 'videos'] as const

// This file has nothing else, because the pulse refreshes the catalogue and is part of the first screen.
export const invalidateFocusVideos = (client: QueryClient) => client.invalidateQueries({ queryKey: focusVideosKey })
