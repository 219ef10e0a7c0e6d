import { setTimeout as wait } from 'node:timers/promises'
import { dayMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { homeLineRequestSchema, writeHomeLine } from './homeLine'

export const homeArea = defineArea({
  name: 'home',
  sections: [],
  routes: (routes, server) => {
    routes.post('/study/home-line', async c => {
      server.signedIn(c)
      const request = await readBody(c, homeLineRequestSchema)
      // As long as a tutor needs to think of one.
      await wait(1000 + 2000 * Math.random())
      return c.json(writeHomeLine(request, Math.floor(startOfTehranDay(server.clock.now()) / dayMs)))
    })
  },
})
