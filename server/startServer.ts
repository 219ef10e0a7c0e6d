import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import { type ApiOptions, createApi } from './createApi'
import { createSite } from './site'

interface StartOptions extends ApiOptions {
  /** 0 takes any free port. */
  port: number
  /** The built app. */
  staticDir: string
}

export interface RunningServer {
  url: string
  port: number
  close: () => Promise<void>
}

/** Serves the built app and the API on one origin, to this machine alone. */
export async function startServer({ port, staticDir, ...options }: StartOptions): Promise<RunningServer> {
  const api = createApi(options)
  const site = createSite(staticDir)
  const server = createServer(
    getRequestListener((request, env) =>
      /^\/(api|control)\//.test(new URL(request.url).pathname) ? api.fetch(request, env) : site.fetch(request, env),
    ),
  )
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, '127.0.0.1', resolve)
  })
  const taken = (server.address() as AddressInfo).port
  return {
    url: `http://localhost:${taken}`,
    port: taken,
    close: async () => {
      const closed = new Promise(resolve => server.close(resolve))
      server.closeAllConnections()
      await closed
      await api.close()
    },
  }
}
