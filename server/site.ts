import { existsSync } from 'node:fs'
import path from 'node:path'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { etag } from 'hono/etag'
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
    if (c.res.ok) c.header('accept-ranges', 'bytes')
  })
  // The static-file package throws on a range that the file doesn't have, so ranges are cut from the whole file here.
  site.get('*', async (c, next) => {
    if (!c.req.header('range')) return next()
    // A browser that continues a compressed file counts the bytes of the compressed one.
    const headers = { 'accept-encoding': c.req.header('accept-encoding') ?? '' }
    const whole = await site.request(c.req.url, { headers })
    const known = c.req.header('if-range')
    if (!whole.ok || (known && known !== whole.headers.get('etag'))) return whole
    const { 'content-length': _, ...fileHeaders } = Object.fromEntries(whole.headers)
    return answerRange(c, new Uint8Array(await whole.arrayBuffer()), fileHeaders)
  })
  // Without a validator, a browser begins a cut download anew and asks for unchanged files again.
  site.use(etag())
  site.get('*', serveStatic({ root: folder, precompressed: true }))
  site.get('*', serveStatic({ root: folder, rewriteRequestPath: page => `${page}.html` }))
  site.get('*', async (c, next) => {
    // A missing file is missing; only an address of the app gets its page.
    if (path.posix.extname(c.req.path) || !existsSync(index)) return next()
    return serveStatic({ path: index })(c, next)
  })
  return site
}
