import { existsSync } from 'node:fs'
import path from 'node:path'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { answerRange } from './core/answerRange'

/** The built app: its files, and its first page for every address that is none. */
export function createSite(folder: string) {
  const site = new Hono()
  const index = path.join(folder, 'index.html')
  site.use(async (c, next) => {
    await next()
    // The names of built assets change with their content; anything else may be new at the next start.
    const lasting = c.res.ok && /^\/assets\/.+-[\w-]{8,}\.\w+$/.test(c.req.path)
    c.header('cache-control', lasting ? 'public, max-age=31536000, immutable' : 'no-cache')
  })
  // The static-file package throws on a range that the file doesn't have, so ranges are cut from the whole file here.
  site.get('*', async (c, next) => {
    if (!c.req.header('range')) return next()
    const whole = await site.request(c.req.url)
    if (!whole.ok) return whole
    return answerRange(c, new Uint8Array(await whole.arrayBuffer()), {
      'Content-Type': whole.headers.get('content-type')!,
    })
  })
  site.get('*', serveStatic({ root: folder, precompressed: true }))
  site.get('*', serveStatic({ root: folder, rewriteRequestPath: page => `${page}.html` }))
  site.get('*', async (c, next) => {
    // A missing file is missing; only an address of the app gets its page.
    if (path.posix.extname(c.req.path) || !existsSync(index)) return next()
    return serveStatic({ path: index })(c, next)
  })
  return site
}
