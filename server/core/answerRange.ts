import type { Context } from 'hono'

/** Answers with the bytes that the request's Range header names, or with all of them if it names none. */
export function answerRange(c: Context, content: Uint8Array<ArrayBuffer>, fileHeaders: Record<string, string>) {
  const headers = { ...fileHeaders, 'Accept-Ranges': 'bytes' }
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(c.req.header('range') ?? '') ?? []
  if (!from && !to) return new Response(content, { headers })
  const start = from ? Number(from) : Math.max(0, content.length - Number(to))
  const end = from && to ? Math.min(Number(to), content.length - 1) : content.length - 1
  if (start > end) {
    return new Response(null, { status: 416, headers: { ...headers, 'Content-Range': `bytes */${content.length}` } })
  }
  return new Response(content.subarray(start, end + 1), {
    status: 206,
    headers: { ...headers, 'Content-Range': `bytes ${start}-${end}/${content.length}` },
  })
}
