import { z } from 'zod'
import { validItems } from '@/core/records/validItems'
import type { RewardItem } from '@/core/session/records'
import { defaultStudyPreferences } from '@/study/data/records/preferences'
import { defineArea } from '../core/area'
import { namesBuiltIn } from '../core/builtInNames'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import { findBook } from '../library/catalog'
import { isFirstTutorStudy } from './days'
import { eventTakers } from './eventTakers'
import { rewardStreak } from './rewardStreak'
import { seedStudy } from './seedStudy'
import { studyEventSchema } from './studyEvent'
import { bookSummary, studyRecord } from './studyRecord'
import { marksPage } from './takeMarkEvents'

/** An event that makes no sense is left out but acknowledged. Otherwise its device would send it for ever. */
const batchSchema = z.object({ events: z.array(z.unknown()).max(100) }).transform(({ events }) => ({
  understood: validItems(studyEventSchema, events).filter(event => !namesBuiltIn(event)),
  acknowledged: events.flatMap(event => z.object({ id: z.string() }).safeParse(event).data?.id ?? []),
}))

export const studyArea = defineArea({
  name: 'study',
  sections: ['study'],
  newAccount: () => ({
    events: {},
    changed: {},
    tasks: {},
    routines: {},
    preferences: structuredClone(defaultStudyPreferences),
    rounds: {},
    lessons: {},
    timer: null,
    mark_changes: 0,
    marks: {},
  }),
  populate: seedStudy,
  routes: (routes, server) => {
    const { clock, ledger, pulse } = server

    ledger.onCharge(student => {
      if (!isFirstTutorStudy(student, clock.now())) return
      // Only the answer to a sync tells of rewards. The student sees this one in the balance.
      rewardStreak(server, student, () => {})
      pulse.raise(student, 'study')
    })

    routes.post('/study/sync', async c => {
      const student = server.signedIn(c)
      const { understood, acknowledged } = await readBody(c, batchSchema)
      const rewards: RewardItem[] = []
      const tellReward = (reward: RewardItem | null) => {
        if (reward) rewards.push(reward)
      }

      const { events: counted } = student.study
      const events = understood.filter(({ id }) => !counted[id] && (counted[id] = true))
      for (const [type, take] of Object.entries(eventTakers)) {
        const taken = events.filter(event => event.type.startsWith(type))
        if (taken.length) take(server, student, taken, tellReward)
      }
      if (events.length) rewardStreak(server, student, tellReward)

      return c.json({
        ...studyRecord(server, student),
        acked_event_ids: acknowledged,
        rewards,
        afarin: ledger.settle(student).afarin,
      })
    })

    routes.get('/study/bootstrap', c => c.json(studyRecord(server, server.signedIn(c))))

    routes.get('/study/books/:ref/summary', c => {
      const student = server.signedIn(c)
      const book = findBook(c.req.param('ref'))
      if (!book) throw new Refusal(404, 'NOT_FOUND')
      return c.json(bookSummary(server, student, { id: book.id, ref: c.req.param('ref') }))
    })

    routes.get('/study/books/:ref/annotations', c => {
      const since = z.coerce.number().int().min(0).catch(0).parse(c.req.query('since'))
      return c.json(marksPage(clock, server.signedIn(c), c.req.param('ref'), since))
    })

    // No push service stands behind this server.
    routes.get('/me/notify/web-push', c => {
      server.signedIn(c)
      return c.json({ enabled: false, public_key: null })
    })
    routes.post('/me/notify/web-push', async c => {
      server.signedIn(c)
      await readBody(c, z.object({ endpoint: z.url(), keys: z.record(z.string(), z.string()) }))
      return c.body(null, 204)
    })
  },
})
