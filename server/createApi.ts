import { randomUUID } from 'node:crypto'
import { type Context, Hono } from 'hono'
import { except } from 'hono/combine'
import { compress } from 'hono/compress'
import { areas } from './areas'
import { refuseBuiltInNames } from './core/builtInNames'
import { createCallLog } from './core/callLog'
import { controlRoutes } from './core/control'
import { createFaults } from './core/faults'
import { refuseForms } from './core/foreignPages'
import { Refusal } from './core/refusal'
import { createApiServer } from './core/server'

export interface ApiOptions {
  /** The file that keeps the state between starts; null keeps it in memory alone. */
  dataFile: string | null
  /** Begins with the seed, whatever the file holds. */
  fresh?: boolean
  /** Answers under /control/, for browser tests. */
  control?: boolean
  log?: (line: string) => void
}

interface Api {
  /** `connection` is what Node serves the call by. */
  fetch: (request: Request, connection?: object) => Response | Promise<Response>
  /** Writes what is not yet on disk. */
  close: () => Promise<void>
}

export function createApi(options: ApiOptions): Api {
  const server = createApiServer(options, areas)
  const app = new Hono()
  app.onError((error, c) => {
    if (error instanceof Refusal) return refuse(c, error)
    server.log(`${c.req.method} ${c.req.path} failed: ${error.stack ?? error}`)
    return refuse(c, new Refusal(500, 'INTERNAL_ERROR'))
  })
  app.notFound(c => refuse(c, new Refusal(404, 'NOT_FOUND')))

  // The catalogue alone is 100 kB, which takes half a second on a slow connection.
  app.use('/api/*', compress({ contentTypeFilter: /^application\/json/ }))
  app.use('/api/*', async (c, next) => {
    await next()
    c.header('x-request-id', randomUUID())
    if (!c.res.headers.has('cache-control')) c.header('cache-control', 'no-store')
  })
  if (options.control) {
    const faults = createFaults()
    const calls = createCallLog(server.clock)
    app.use('/api/*', calls.middleware, faults.middleware)
    app.route('/control', controlRoutes(server, areas, faults, calls))
  }
  app.use('/api/*', refuseBuiltInNames)
  // A student's own file comes as a form. It is refused without her CSRF token, which other sites don't know.
  app.use('/api/*', except('/api/v1/library/books/:ref/notes', refuseForms))
  // An answer leaves when what it reports is on disk.
  app.use('/api/*', async (c, next) => {
    await next()
    if (!['GET', 'HEAD', 'OPTIONS'].includes(c.req.method)) await server.save()
  })

  const routes = new Hono()
  for (const area of areas) area.routes?.(routes, server)
  app.route('/api/v1', routes)

  return { fetch: (request, connection) => app.fetch(request, connection), close: server.save }
}

function refuse(c: Context, { status, code, more }: Refusal) {
  if (more.retryAfterSeconds !== undefined) c.header('retry-after', String(more.retryAfterSeconds))
  return c.json({ error: { code }, ...more.body }, status)
}
