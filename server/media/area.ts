import { defineArea } from '../core/area'
import { sendMediaFile } from './mediaFiles'
import { seedMusicHistory, trackRoutes } from './tracks'
import { videoRoutes } from './videos'

declare module '../core/state' {
  interface ServerState {
    media: {
      /** The ages of the catalogue's entries count from here. */
      opened_at: number
    }
  }
  interface Account {
    media: {
      unlocked_tracks: string[]
      favorite_tracks: string[]
      /** When the student last played each track. */
      played_tracks: Record<string, number>
      unlocked_videos: string[]
    }
  }
}

export const mediaArea = defineArea({
  name: 'media',
  sections: ['music'],
  seed: ({ clock }) => ({ opened_at: clock.now() }),
  newAccount: () => ({ unlocked_tracks: [], favorite_tracks: [], played_tracks: {}, unlocked_videos: [] }),
  populate: seedMusicHistory,
  routes: (routes, server) => {
    // A player can't send a session, so each link carries its own signature.
    routes.get('/media/:name', c => sendMediaFile(server, c, c.req.param('name')))
    trackRoutes(routes, server)
    videoRoutes(routes, server)
  },
})
