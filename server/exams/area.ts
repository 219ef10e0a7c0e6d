import { randomUUID } from 'node:crypto'
import { z } from 'zod'
import { type CustomExam, customExamSchema } from '@/exams/data/examRecords'
import { triedMobile } from '../auth/students'
import { defineArea } from '../core/area'
import { tehranDay } from '../core/clock'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import type { Account } from '../core/state'
import { bookNames } from '../study/bookNames'
import { myExamsAnswer, programAnswer } from './examAnswers'
import { samplePrograms } from './programs'
import type { FollowedProgram, StoredExam } from './state'

const followSchema = z.object({
  program_id: z.string(),
  picks: z.record(z.string(), z.array(z.string())).default({}),
  target_percent: z.number().min(0).max(100).nullable().default(null),
  keep_others: z.boolean().default(false),
})

const date = z.iso.date()

/** Every later answer counts the days up to the sittings, which can't be done for one whose day is no date. */
const ownExamSchema = customExamSchema.refine(({ sittings }) =>
  sittings.every(({ day, day_end }) => date.safeParse(day).success && (!day_end || date.safeParse(day_end).success)),
)

/** The programmes of mock exams, the exams that a student follows, and how much of their budgets is covered. */
export const examsArea = defineArea({
  name: 'exams',
  sections: [],
  seed: () => ({ first_day: null }),
  newAccount: () => ({ followed: [], own: [], marks: [] }),
  populate: server => {
    const followed = { program_id: samplePrograms[0]!.id, picks: {}, target_percent: 70 }
    server.accounts.byMobile(triedMobile)?.exams.followed.push(followed)
  },
  routes: (routes, server) => {
    /** Answers a change, and lets the student's other devices fetch it. */
    const changedAnswer = (student: Account) => {
      server.pulse.raise(student, 'study')
      return myExamsAnswer(server, student)
    }

    routes.get('/exams/programs', c => {
      const student = server.signedIn(c)
      return c.json({ programs: samplePrograms.map(program => programAnswer(server, student, program)) })
    })

    routes.get('/exams/mine', c => c.json(myExamsAnswer(server, server.signedIn(c))))

    routes.put('/exams/mine', async c => {
      const student = server.signedIn(c)
      const { keep_others, ...choice } = await readBody(c, followSchema)
      checkPicks(choice)
      const followed = keep_others ? student.exams.followed : []
      const index = followed.findIndex(({ program_id }) => program_id === choice.program_id)
      const { max_exams } = myExamsAnswer(server, student)
      if (index < 0 && followed.length >= max_exams) throw new Refusal(409, 'EXAM_LIMIT')
      const since = index < 0 ? tehranDay(server.clock.now()) : followed[index]!.since
      student.exams.followed =
        index < 0 ? [...followed, { ...choice, since }] : followed.with(index, { ...choice, since })
      return c.json(changedAnswer(student))
    })

    routes.delete('/exams/mine/:id', c => {
      const student = server.signedIn(c)
      student.exams.followed = student.exams.followed.filter(({ program_id }) => program_id !== c.req.param('id'))
      return c.json(changedAnswer(student))
    })

    routes.post('/exams/marks', async c => {
      const student = server.signedIn(c)
      const { section_id } = await readBody(c, z.object({ section_id: z.string() }))
      const sittings = myExamsAnswer(server, student).exams.flatMap(exam => exam.sittings)
      const isFollowed = sittings.some(({ sections }) => sections.some(({ id }) => id === section_id))
      if (!isFollowed) throw new Refusal(404, 'NOT_FOUND')
      student.exams.marks = [...new Set([...student.exams.marks, section_id])]
      return c.json(changedAnswer(student))
    })

    routes.post('/exams/custom', async c => {
      const student = server.signedIn(c)
      const exam = await readBody(c, ownExamSchema)
      const { max_custom } = myExamsAnswer(server, student)
      if (student.exams.own.length >= max_custom) throw new Refusal(409, 'EXAM_LIMIT')
      student.exams.own.push({ ...storedExam({ ...exam, id: null }), since: tehranDay(server.clock.now()) })
      return c.json(changedAnswer(student))
    })

    routes.get('/exams/custom/:id', c => c.json(withBookNames(ownExam(server.signedIn(c), c.req.param('id')))))

    routes.put('/exams/custom/:id', async c => {
      const student = server.signedIn(c)
      const before = ownExam(student, c.req.param('id'))
      const exam = { ...storedExam({ ...(await readBody(c, ownExamSchema)), id: before.id }), since: before.since }
      student.exams.own = student.exams.own.map(other => (other === before ? exam : other))
      return c.json(changedAnswer(student))
    })

    routes.delete('/exams/custom/:id', c => {
      const student = server.signedIn(c)
      student.exams.own = student.exams.own.filter(({ id }) => id !== c.req.param('id'))
      return c.json(changedAnswer(student))
    })
  },
})

function ownExam({ exams }: Account, id: string) {
  const exam = exams.own.find(other => other.id === id)
  if (!exam) throw new Refusal(404, 'NOT_FOUND')
  return exam
}

const withBookNames = ({ sittings, ...exam }: StoredExam): StoredExam => ({
  ...exam,
  sittings: sittings.map(sitting => ({
    ...sitting,
    sections: sitting.sections.map(section => ({
      ...section,
      book_name: bookNames({ ...section, topic_id: null }).book_label,
    })),
  })),
})

function checkPicks({ program_id, picks }: FollowedProgram) {
  const program = samplePrograms.find(({ id }) => id === program_id)
  if (!program) throw new Refusal(404, 'NOT_FOUND')
  const isOffered = ([key, options]: [string, string[]]) => {
    const choice = program.choices?.find(other => other.key === key)
    return options.length > 0 && options.every(option => choice?.options.includes(option))
  }
  if (!Object.entries(picks).every(isOffered)) throw new Refusal(422, 'INVALID_PICKS')
}

/** Ids that a change brings along are kept, because the planner's tasks name the sections by them. */
function storedExam({ sittings, ...exam }: CustomExam): StoredExam {
  const withId = <Row extends { id?: string | null }>(row: Row) => ({ ...row, id: row.id || randomUUID() })
  return {
    ...withId(exam),
    sittings: sittings.map(sitting => ({ ...withId(sitting), sections: sitting.sections.map(withId) })),
  }
}
