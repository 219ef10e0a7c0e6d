import type { Routes } from '../core/area'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import { findSampleBook } from '../library/sampleBooks'
import type { Meaning } from './answers/meaning'
import { findPassages } from './answers/places'
import { exercisesLike } from './exerciseMeant'

// A control call that tells why the last ten questions of a student got their answers, newest first:
//
//     GET /control/zerivu/reasons?mobile=09350000001
//
//     by          the source that answered; those before it in `answers/writeAnswer.ts` and `answers/fromBook.ts` had nothing
//     typed       what she wrote
//     question    what it was taken for: the same, an offer that she accepted, or an exercise of the book
//     wish        what she wants, by the words in `answers/wishes.ts`
//     subject     the terms that were looked for
//     book        where, with the place in `context`
//     passages    what the book has of them, with scores
//     exercises   which of its exercises are like the question, with scores
//
// Words of comfort, the counsellor's answers and those about photos have no reason to show.

declare module './answers/tutorAnswer' {
  interface TutorAnswer {
    reason?: Reason
  }
}

interface Reason extends Pick<Meaning, 'question' | 'wish' | 'subject' | 'context'> {
  typed: string
  book: string
  by?: string
}

export function reasonControl(routes: Routes, server: ApiServer) {
  routes.get('/zerivu/reasons', c => {
    const student = server.accounts.byMobile(c.req.query('mobile') ?? '')
    if (!student) throw new Refusal(404, 'NO_ACCOUNT')
    const reasons = student.zerivu.answers.slice(-10).flatMap(({ answer: { reason } }) => {
      const book = reason && findSampleBook(reason.book)
      if (!book) return []
      const { question, context, typed } = reason
      const passages = findPassages(book, question, context).map(({ heading, score }) => ({ heading, score }))
      const exercises = exercisesLike(book, typed, context).map(({ text, likeness }) => ({ text, score: likeness }))
      return { ...reason, passages: passages.slice(0, 5), exercises: exercises.slice(0, 5) }
    })
    return c.json(reasons.toReversed())
  })
}
