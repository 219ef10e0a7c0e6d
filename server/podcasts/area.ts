import { defineArea } from '../core/area'
import { sendEpisodeFile } from './episodeFiles'
import { officialRoutes } from './official'
import { type KeptPodcast, ownPodcastRoutes } from './ownPodcasts'

declare module '../core/state' {
  interface ServerState {
    podcasts: {
      /** So many of the next orders fail. */
      failures: number
    }
  }
  interface Account {
    podcasts: {
      /** What the student has ordered, newest first. */
      made: KeptPodcast[]
      /** The official podcasts that the student has got. */
      official: string[]
    }
  }
}

export const podcastsArea = defineArea({
  name: 'podcasts',
  sections: ['music'],
  seed: () => ({ failures: 0 }),
  newAccount: () => ({ made: [], official: [] }),
  routes: (routes, server) => {
    // A player can't send a session, so each link carries its own signature.
    routes.get('/podcasts/files/:name', c => sendEpisodeFile(server, c, c.req.param('name')))
    ownPodcastRoutes(routes, server)
    officialRoutes(routes, server)
  },
  // POST /control/podcasts/failure lets the next order fail while it is voiced.
  control: (routes, server) => {
    routes.post('/podcasts/failure', c => {
      server.state.podcasts.failures++
      return c.json({ ok: true })
    })
  },
})
