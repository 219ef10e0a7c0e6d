import { Hono } from 'hono'

export interface ApiOptions {
  /** The file that keeps the state between starts; null keeps it in memory alone. */
  dataFile: string | null
  /** Begins with the seed, whatever the file holds. */
  fresh?: boolean
  /** Answers under /control/, for browser tests. */
  control?: boolean
  log?: (line: string) => void
}

export interface Api {
  fetch: (request: Request) => Response | Promise<Response>
  /** Writes what is not yet on disk. */
  close: () => Promise<void>
}

export function createApi(_options: ApiOptions): Api {
  const app = new Hono()
  return { fetch: request => app.fetch(request), close: async () => {} }
}
