import { z } from 'zod'
import { triedMobile } from '../auth/students'
import { defineArea } from '../core/area'
import { tehranDay } from '../core/clock'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import { myExamsAnswer, programAnswer } from './examAnswers'
import { samplePrograms } from './programs'

const followSchema = z.object({
  program_id: z.string(),
  picks: z.record(z.string(), z.array(z.string())).default({}),
  target_percent: z.number().min(0).max(100).nullable().default(null),
  keep_others: z.boolean().default(false),
})

/** The programmes of mock exams, which of them a student follows, and how much of their budgets is covered. */
export const examsArea = defineArea({
  name: 'exams',
  sections: [],
  seed: server => ({ first_day: tehranDay(server.clock.now()) }),
  newAccount: () => ({ followed: [], marks: [] }),
  populate: server => {
    const followed = { program_id: samplePrograms[0]!.id, picks: {}, target_percent: 70 }
    server.accounts.byMobile(triedMobile)?.exams.followed.push(followed)
  },
  routes: (routes, server) => {
    routes.get('/exams/programs', c => {
      server.signedIn(c)
      return c.json({ programs: samplePrograms.map(program => programAnswer(server, program)) })
    })

    routes.get('/exams/mine', c => c.json(myExamsAnswer(server, server.signedIn(c))))

    routes.put('/exams/mine', async c => {
      const student = server.signedIn(c)
      const { keep_others, ...choice } = await readBody(c, followSchema)
      if (!samplePrograms.some(({ id }) => id === choice.program_id)) throw new Refusal(404, 'NOT_FOUND')
      const followed = keep_others ? student.exams.followed : []
      const index = followed.findIndex(({ program_id }) => program_id === choice.program_id)
      student.exams.followed = index < 0 ? [...followed, choice] : followed.with(index, choice)
      return c.json(myExamsAnswer(server, student))
    })

    routes.delete('/exams/mine/:id', c => {
      const student = server.signedIn(c)
      student.exams.followed = student.exams.followed.filter(({ program_id }) => program_id !== c.req.param('id'))
      return c.json(myExamsAnswer(server, student))
    })

    routes.post('/exams/marks', async c => {
      const student = server.signedIn(c)
      const { section_id } = await readBody(c, z.object({ section_id: z.string() }))
      const sittings = myExamsAnswer(server, student).exams.flatMap(exam => exam.sittings)
      const isFollowed = sittings.some(({ sections }) => sections.some(({ id }) => id === section_id))
      if (!isFollowed) throw new Refusal(404, 'NOT_FOUND')
      student.exams.marks = [...new Set([...student.exams.marks, section_id])]
      return c.json(myExamsAnswer(server, student))
    })
  },
})
