import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import type { MiddlewareHandler } from 'hono'
import type { Clock } from './clock'

/** A call as it was received; `status` is null until it is answered, and for good when its connection was cut. */
export interface Call {
  at: string
  method: string
  path: string
  query: Record<string, string>
  headers: Record<string, string>
  body: unknown
  status: number | null
}

export interface CallLog {
  find: (path?: string, method?: string) => Call[]
  clear: () => void
  middleware: MiddlewareHandler
}

/** Remembers the calls, so that tests can tell what the app sent. */
export function createCallLog(clock: Clock): CallLog {
  let calls: Call[] = []
  return {
    find: (path, method) =>
      calls.filter(call => (!path || call.path === path) && (!method || call.method === method.toUpperCase())),
    clear: () => {
      calls = []
    },
    middleware: async (c, next) => {
      const call: Call = {
        at: clock.iso(),
        method: c.req.method,
        path: c.req.path,
        query: c.req.query(),
        headers: c.req.header(),
        body: null,
        status: null,
      }
      calls.push(call)
      if (c.req.header('content-type')?.includes('json')) call.body = parse(await c.req.text())
      await next()
      if (c.res !== RESPONSE_ALREADY_SENT) call.status = c.res.status
    },
  }
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text || null
  }
}
