import { z } from 'zod'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'

declare module '../core/state' {
  interface Account {
    telemetry: { events: UsageEvent[] }
  }
}

const eventSchema = z.object({ e: z.string().min(1).max(80), s: z.string().max(80).optional(), t: z.number() })
type UsageEvent = z.infer<typeof eventSchema>

const batchSchema = z.object({
  events: z.array(eventSchema).min(1).max(40),
  platform: z.string().optional(),
  version: z.string().optional(),
})

const mostKept = 1000

/** What students did, as the app counts it. */
export const telemetryArea = defineArea({
  name: 'telemetry',
  sections: [],
  newAccount: () => ({ events: [] }),
  routes: (routes, server) => {
    routes.post('/me/events', async c => {
      const { telemetry } = server.signedIn(c)
      const { events } = await readBody(c, batchSchema)
      telemetry.events = [...telemetry.events, ...events].slice(-mostKept)
      return c.body(null, 204)
    })
  },
})
