/*
 * Serves the HTTP routes for answering and retrying quizzes, for voice answers, for break
 * questions and for the free quiz of a focus round. Each handler first asks for the signed-in
 * student, then reads the body if it needs one, and leaves the work to the quiz functions. Both
 * answer routes share `answerQuestion`, which changes the kept quiz and the balance in place, so
 * their replies are built only after it has run.
 */
import { setTimeout as wait } from 'node:timers/promises'
import { z } from 'zod'
import { quizResponseSchema } from '@/quiz/quizRecords'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import { costs } from '../economy/rules'
import { answerQuestion, findQuiz } from './answerQuestion'
import { keepQuiz, quizOf } from './quizzes'
import { breakQuestion, doneOf, offerFreeQuiz, startFreeQuiz } from './roundQuizzes'
import { hearVoiceAnswer } from './voiceAnswer'

const answerSchema = z.object({
  questionId: z.string(),
  response: quizResponseSchema,
  requestId: z.string().optional(),
})
const voiceSchema = z.object({ audio: z.string(), format: z.literal('wav'), kind: z.string(), question: z.string() })
/**
 * `topicId` may be null but must be sent.
 */
const roundSchema = z.object({
  sessionId: z.string().min(1),
  bookId: z.int(),
  topicId: z.string().nullable(),
})
const breakSchema = roundSchema.extend({ topicLabel: z.string().nullable() })

export const quizArea = defineArea({
  name: 'quiz',
  sections: [],
  // Builds new lists on each call, so that no two accounts share their quizzes. `findQuiz`
  // searches only the student's own list.
  newAccount: () => ({ quizzes: [], rounds: [] }),
  routes: (routes, server) => {
    routes.post('/zerivu/quizzes/:id/answers', async c => {
      const student = server.signedIn(c)
      const quiz = findQuiz(student, c.req.param('id'))
      const outcome = answerQuestion(server, student, quiz, await readBody(c, answerSchema))
      // Null means that an essay could not be paid for. Nothing was graded, so the student may
      // send the same answer again later.
      if (!outcome) return c.json({ status: 'velmor_out', needed: costs.essay_grade })
      const { answer, charged, perfect } = outcome
      return c.json({
        status: 'answered',
        quiz: quizOf(quiz),
        question: { answer },
        charged,
        bonus: perfect?.amount ?? 0,
        afarinBalance: student.economy.afarin,
      })
    })

    routes.post('/zerivu/quizzes/:id/retry', c => {
      const student = server.signedIn(c)
      const quiz = findQuiz(student, c.req.param('id'))
      // A partly right answer counts as wrong too, since `correct` needs the full score.
      const wrong = quiz.questions.filter(({ graded }) => graded && !graded.correct)
      if (!quiz.finishedAt || !wrong.length) throw new Refusal(409, 'NOTHING_TO_RETRY')
      const { scopeLabel, rule } = quiz
      // The copy holds only the missed questions: five with two mistakes give a quiz of two.
      // `retryOf` keeps it from earning the bonus for a perfect quiz.
      return c.json(quizOf(keepQuiz(server, student, wrong, { scopeLabel, rule, retryOf: quiz.id })))
    })

    routes.post('/zerivu/voice-answer', async c => {
      server.signedIn(c)
      const { audio } = await readBody(c, voiceSchema)
      return c.json({ text: hearVoiceAnswer(audio) })
    })

    routes.post('/zerivu/break-question', async c => {
      const student = server.signedIn(c)
      // Made before the wait, so a refusal comes at once, while a question takes two to three
      // seconds.
      const quiz = breakQuestion(server, student, await readBody(c, breakSchema))
      // As long as a tutor needs to write one.
      await wait(2000 + 1000 * Math.random())
      return c.json({ quiz })
    })

    routes.post('/study/focus-quiz/offer', async c =>
      c.json(offerFreeQuiz(server, server.signedIn(c), await readBody(c, roundSchema))),
    )
    routes.post('/study/focus-quiz/start', async c =>
      c.json(startFreeQuiz(server, server.signedIn(c), await readBody(c, roundSchema))),
    )
    routes.post('/study/focus-quiz/:id/answers', async c => {
      const student = server.signedIn(c)
      const quiz = findQuiz(student, c.req.param('id'))
      const outcome = answerQuestion(server, student, quiz, await readBody(c, answerSchema))
      // Its questions are choices, whose grading is free.
      if (!outcome) throw new Refusal(409, 'VELMOR_OUT')
      // `rewards` is filled only by the answer that completes a perfect quiz; sending that answer
      // again gives an empty list.
      return c.json({
        quiz: quizOf(quiz),
        done: doneOf(server, student, quiz),
        question: { answer: outcome.answer },
        rewards: outcome.perfect ? [outcome.perfect] : [],
        afarinBalance: student.economy.afarin,
      })
    })
  },
})
