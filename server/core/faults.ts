import { setTimeout as wait } from 'node:timers/promises'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import type { Context, MiddlewareHandler } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import { z } from 'zod'

export const faultSchema = z.object({
  path: z.string(),
  method: z.string().toUpperCase().optional(),
  status: z.number().int().min(200).max(599).optional(),
  body: z.unknown().optional(),
  delay: z.number().min(0).optional(),
  cut: z.enum(['before', 'after']).optional(),
  times: z.number().int().min(1).optional(),
})
type Fault = z.output<typeof faultSchema>

export interface Faults {
  /** Strikes every call of this path, or as many as `times` says, until the faults are taken away. */
  add: (fault: Fault) => void
  clear: () => void
  middleware: MiddlewareHandler
}

export function createFaults(): Faults {
  let faults: Fault[] = []

  function strike(path: string, method: string) {
    const fault = faults.find(fault => fault.path === path && (!fault.method || fault.method === method))
    if (fault?.times !== undefined && --fault.times === 0) faults = faults.filter(other => other !== fault)
    return fault
  }

  return {
    add: fault => faults.push({ ...fault }),
    clear: () => {
      faults = []
    },
    middleware: async (c, next) => {
      const fault = strike(c.req.path, c.req.method)
      if (!fault) return next()
      // The work is done at once and its answer held back, so that a late answer is also an old one.
      if (fault.cut !== 'before' && fault.status === undefined) await next()
      if (fault.delay) await wait(fault.delay)
      if (fault.cut) {
        c.res = undefined
        c.res = cutConnection(c)
      } else if (fault.status !== undefined) {
        c.res = answer(c, fault.status, fault.body)
      }
    },
  }
}

function answer(c: Context, status: number, body: unknown) {
  if (body === undefined) return c.body(null, status as ContentfulStatusCode)
  return typeof body === 'string'
    ? c.text(body, status as ContentfulStatusCode)
    : c.json(body, status as ContentfulStatusCode)
}

function cutConnection(c: Context) {
  // A browser repeats by itself a call whose reused connection closes without a byte, so some must come that mean nothing.
  c.env.incoming.socket.end('cut\r\n\r\n')
  return RESPONSE_ALREADY_SENT
}
