import { z } from 'zod'
import { quizResponseSchema } from '@/quiz/quizRecords'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal, refuse } from '../core/refusal'
import { gradeResponse } from '../quiz/gradeResponse'
import { questionOf } from '../quiz/quizzes'
import { challengeOfToday, isWritten } from './challengeDays'
import { challengeBoard, challengeState } from './challengeViews'
import { findPlay } from './players'
import './state'

const answerSchema = z.object({ question_id: z.string(), response: quizResponseSchema })

/** The study room's questions of the day. */
export const challengeArea = defineArea({
  name: 'challenge',
  sections: ['play'],
  seed: () => ({ days: [] }),
  newAccount: () => ({ plays: [] }),
  routes: (routes, server) => {
    const { clock } = server

    routes.get('/study/challenge', c => {
      return c.json(challengeState(server, server.signedIn(c)))
    })

    routes.post('/study/challenge/start', c => {
      const student = server.signedIn(c)
      const day = challengeOfToday(server, student)
      if (!day || !isWritten(server, day)) throw new Refusal(409, 'CHALLENGE_NOT_READY')
      if (!findPlay(student, day)) {
        const { midnight, grade_id } = day
        const questions = day.questions.map(question => ({ ...question, graded: null }))
        student.challenge.plays.push({ midnight, grade_id, started_at: clock.now(), finished_at: null, questions })
      }
      return c.json(challengeState(server, student))
    })

    routes.post('/study/challenge/answers', async c => {
      const student = server.signedIn(c)
      const { question_id, response } = await readBody(c, answerSchema)
      const day = challengeOfToday(server, student)
      const play = day && findPlay(student, day)
      const question = play?.questions.find(({ id }) => id === question_id)
      if (!play || !question) throw refuse(404, 'CHALLENGE_OVER', 'اون چالش نیمه‌شب تموم شد؛ این یکی مال امروزه.')
      // The first answer counts. It is given again when its reply was lost.
      if (!question.graded) {
        const grade = gradeResponse(question, response)
        if (!grade) throw new Refusal(422, 'INVALID_REQUEST')
        question.graded = { ...grade, afarin: 0, capped: false }
        if (play.questions.every(({ graded }) => graded)) play.finished_at = clock.now()
      }
      return c.json({ question: questionOf(question), state: challengeState(server, student) })
    })

    // There is a table from the day's first minute. A room that was open over midnight learns from it that the day is new.
    routes.get('/study/challenge/board', c => {
      const student = server.signedIn(c)
      const day = challengeOfToday(server, student)
      if (!day) throw new Refusal(404, 'NOT_FOUND')
      return c.json(challengeBoard(server, student, day))
    })
  },
})
