import { z } from 'zod'
import type { RewardItem } from '@/core/session/records'
import { builtInTours } from '@/guides/builtInTours'
import { fromWireMark, toWireMark, wireMarkSchema } from '@/guides/guideApi'
import { type GuideMarks, type GuideTour, isNewerMark, tourMarkKey } from '@/guides/guideRecords'
import { answerRange } from '../core/answerRange'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import type { Account } from '../core/state'
import { ruleOf } from '../economy/rules'
import { readVoice, withVoice } from './tourVoice'

declare module '../core/state' {
  interface Account {
    /** What the student did with tours, lessons and announcements. */
    guide: { marks: GuideMarks }
  }
}

const sentSchema = z.object({ marks: z.array(wireMarkSchema).max(100) })

/** The guides of the app, and what each student has seen of them. */
export const guideArea = defineArea({
  name: 'guide',
  sections: ['guide'],
  newAccount: () => ({ marks: {} }),
  populate: ({ accounts, clock }) => {
    // A student who has used the app for a while doesn't need the tours.
    const seen = { version: 1, state: 'skipped', at: clock.now() }
    for (const { guide } of accounts.all()) {
      for (const { id } of builtInTours) guide.marks[tourMarkKey(id)] = { ...seen }
    }
  },
  routes: (routes, server) => {
    const { ledger, pulse } = server

    const tourFor = (student: Account, tour: GuideTour): GuideTour => ({
      ...tour,
      // The reward of the whole tour stands for those of its steps, which would be promised again and again.
      steps: withVoice(tour).map(({ reward, ...step }) => step),
      reward: {
        amount: ruleOf('guide').amount,
        earned: ledger.counted(student, 'afarin', 'guide', tour.id),
      },
    })

    routes.get('/me/guide', c => {
      const student = server.signedIn(c)
      return c.json({
        marks: toWireMarks(student.guide.marks),
        tours: builtInTours.map(tour => tourFor(student, tour)),
      })
    })

    // The page's audio element fetches it, which in the Android app sends no session.
    routes.get('/guides/voice/:step', c => {
      const content = readVoice(c.req.param('step'))
      if (!content) throw new Refusal(404, 'NOT_FOUND')
      return answerRange(c, content, { 'Content-Type': 'audio/ogg' })
    })

    routes.put('/me/guide/marks', async c => {
      const student = server.signedIn(c)
      const { marks } = student.guide
      const sent = (await readBody(c, sentSchema)).marks
      for (const { key, ...wire } of sent) {
        const mark = fromWireMark(wire)
        if (isNewerMark(mark, marks[key])) marks[key] = mark
      }

      const rewards: RewardItem[] = []
      for (const { id, title } of builtInTours) {
        const isDone = sent.some(({ key, state }) => key === tourMarkKey(id) && state === 'done')
        const reward = isDone && ledger.grant(student, 'guide', id, { label: `راهنمای ${title}` })
        if (reward) rewards.push(reward)
      }
      if (sent.length) pulse.raise(student, 'guide')
      return c.json({ marks: toWireMarks(marks), rewards })
    })
  },
})

const toWireMarks = (marks: GuideMarks) => Object.entries(marks).map(([key, mark]) => toWireMark(key, mark))
