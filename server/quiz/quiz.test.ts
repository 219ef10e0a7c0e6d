/*
 * Tests quizzes at three levels: the grading alone, the quiz functions on a server made anew for
 * each test, and whole rounds over the test API. Right answers are built from the bank's own keys
 * by `rightResponse`, because a quiz as sent to the student doesn't hold them. The amounts
 * expected here follow from the economy's rules, so a change of a price or reward there has to be
 * carried over.
 */
import { beforeEach, expect, test } from 'vitest'
import { quizSchema } from '@/quiz/quizRecords'
import { areas } from '../areas'
import { triedMobile } from '../auth/students'
import { createApiServer } from '../core/server'
import { findSampleBook, sampleBooks } from '../library/sampleBooks'
import { type BankQuestion, questionsOf } from '../questions/questionBank'
import { newMobile, openTestApi } from '../testClient'
import { answerQuestion } from './answerQuestion'
import { gradeResponse } from './gradeResponse'
import { createQuiz, keepQuiz, quizOf } from './quizzes'

const physics = questionsOf(findSampleBook('phys-11')!)
/**
 * Takes the first question of a kind in this one book, so the tests depend on the book having each
 * kind they ask for.
 */
const ofType = <Type extends BankQuestion['type']>(type: Type) =>
  physics.find((question): question is Extract<BankQuestion, { type: Type }> => question.type === type)!

/** What a student who knows everything would send. */
function rightResponse({ type, payload, correctAnswer }: BankQuestion) {
  if (type === 'essay') return { text: correctAnswer.rubric.join('، ') }
  if (type === 'problem') return { text: correctAnswer.answer }
  // The key's fields have the same names as those of a response, such as `index`, `pairs` or
  // `order`, so the key can be sent as it is.
  return { ...payload, ...correctAnswer }
}

test('the right answer to any question of any book counts as right', () => {
  // A response refused with null is listed as misjudged too, and the id and key in the failure
  // show which question it was.
  const misjudged = sampleBooks
    .flatMap(questionsOf)
    .filter(question => !gradeResponse(question, rightResponse(question))?.correct)
  expect(misjudged.map(({ id, correctAnswer }) => [id, correctAnswer])).toEqual([])
})

test('answers that are partly or wholly wrong', () => {
  const fill = ofType('fill_blank')
  const matching = ofType('matching')
  const ordering = questionsOf(findSampleBook('bio-11')!).find(({ type }) => type === 'ordering')!
  // The first blank is right and the others are not. The matching gives each term the partner on
  // its own row, which fails because the right side is never left in its written order.
  const grades = [
    gradeResponse(fill, { blanks: fill.correctAnswer.blanks.map((word, index) => (index ? '…' : word)) }),
    gradeResponse(matching, { pairs: matching.correctAnswer.pairs.map(([term], index) => [term, index]) }),
    gradeResponse(ordering, { order: [] }),
    gradeResponse(ofType('mcq'), { index: 9 }),
    gradeResponse(ofType('essay'), { text: 'نمی‌دانم' }),
    gradeResponse(ofType('problem'), { text: '$1\\,\\mathrm{kg}$' }),
  ]
  // An empty order and an option that doesn't exist are no answers and give null, while the other
  // four are graded as not fully right.
  expect(grades.map(grade => grade && [grade.correct, grade.score < 1])).toEqual([
    [false, true],
    [false, true],
    null,
    null,
    [false, true],
    [false, true],
  ])
  // Two blanks with one right give half the score, and `parts` tells which one it was.
  expect(grades[0]?.parts).toEqual([true, false])
  // «هیچی» counts as giving up only because the key of this problem isn't 0.
  const givenUp = [
    'نمی‌دونم',
    'بلد نبودم',
    'هیچی',
    'ولش کن',
    'یادم نمیاد',
    'نمیتونم حلش کنم',
    'بیخیال بعدی',
    'جوابش رو بگو',
    '؟؟',
  ]
  for (const text of givenUp) expect(gradeResponse(ofType('problem'), { text })).toMatchObject({ correct: false })
  // What can't be read is no try.
  expect(() => gradeResponse(ofType('problem'), { text: 'همون که تو کتاب بود' })).toThrow('ANSWER_NOT_READ')
})

let server: ReturnType<typeof createApiServer>
beforeEach(() => {
  server = createApiServer({ dataFile: null }, areas)
})

test('an answer is graded, charged and rewarded once, and its key stays hidden until then', () => {
  const student = server.accounts.create(newMobile)
  // Two questions are the fewest that can earn the bonus for a perfect quiz.
  const quiz = keepQuiz(server, student, [ofType('essay'), ofType('mcq')], { scopeLabel: '' })
  const [essay, choice] = quiz.questions
  expect(JSON.stringify(quizOf(quiz))).not.toMatch(/correctAnswer|rubric/)

  const written = { questionId: essay!.id, response: rightResponse(essay!) }
  // One less than the price of 3, so the grading is turned down and the question must stay
  // ungraded.
  student.economy.free = 2
  expect(answerQuestion(server, student, quiz, written)).toBeNull()
  expect(essay!.graded).toBeNull()
  student.economy.free = 20
  expect(answerQuestion(server, student, quiz, written)).toMatchObject({ charged: 3, answer: { afarin: 5 } })
  // The second sending returns the stored grade, with its 5 afarin shown but not granted again;
  // the balances below prove it: 20 − 3 = 17 and 5.
  expect(answerQuestion(server, student, quiz, written)).toMatchObject({ charged: 0, answer: { afarin: 5 } })
  expect([student.economy.free, student.economy.afarin]).toEqual([17, 5])

  const tapped = { questionId: choice!.id, response: rightResponse(choice!) }
  expect(answerQuestion(server, student, quiz, tapped)).toMatchObject({ perfect: { amount: 10 } })
  // The sum is 5 for the essay, 2 for the choice and 10 for the perfect quiz.
  expect(quizOf(quiz)).toMatchObject({ status: 'finished', analysis: { percent: 100, correct: 2, afarin: 17 } })
})

test('a quiz keeps to its chapter and brings new questions the next time', () => {
  const student = server.accounts.create(newMobile)
  const make = () => createQuiz(server, student, { book: 'bio-11', topicId: 'bio-11-c1', count: 5 })!
  // Neither quiz is answered, so making a quiz is already enough to keep its questions out of the
  // next one.
  const [first, second] = [make(), make()]
  const ids = [...first.questions, ...second.questions].map(({ id }) => id)
  expect(new Set(ids).size).toBe(10)
  // The parsed copy must equal the quiz, so the schema neither refuses, drops nor changes a field.
  expect(quizSchema.parse(first)).toEqual(first)
})

test('a round gets one free quiz, which stays as it is, and the next round of the day gets none', async () => {
  const { client, control } = openTestApi()
  const { call, signIn } = client()
  await signIn(triedMobile)
  const book = findSampleBook('bio-11')!
  const round = (sessionId: string) => ({ sessionId, bookId: book.id, topicId: null })
  const ask = async (step: 'offer' | 'start', sessionId = 'one') =>
    (await call('POST', `study/focus-quiz/${step}`, round(sessionId))).body

  expect(await ask('offer')).toMatchObject({ status: 'preparing', freeLeft: 1, quiz: null })
  // Starting too early makes no quiz; the round goes on preparing until the clock has moved.
  expect(await ask('start')).toMatchObject({ status: 'preparing' })
  await control('POST', 'clock', { advance: 10 })
  expect(await ask('offer')).toMatchObject({ status: 'ready' })
  const { quiz } = await ask('start')
  // A second start returns the same quiz, so a repeated request can't swap its questions.
  expect((await ask('start')).quiz).toEqual(quiz)
  expect(quiz.questions).toHaveLength(3)

  // The quiz keeps the bank's ids, which lead back to the keys that it doesn't show.
  const keys = new Map(questionsOf(book).map(question => [question.id, question]))
  const answer = (index: number) => {
    const { id } = quiz.questions[index]
    const body = { questionId: id, response: rightResponse(keys.get(id)!) }
    return call('POST', `study/focus-quiz/${quiz.id}/answers`, body)
  }
  const first = (await answer(0)).body
  expect(first).toMatchObject({ done: null, question: { answer: { correct: true, afarin: 2 } }, rewards: [] })
  // Sending the first answer again must leave the balance as it was.
  expect((await answer(0)).body).toMatchObject({ afarinBalance: first.afarinBalance })
  expect((await ask('offer')).quiz.questions[0].answer.correct).toBe(true)
  await answer(1)
  const last = (await answer(2)).body
  // Three answers at 2 afarin and the bonus of 10 make 16.
  expect(last).toMatchObject({ done: { correct: 3, total: 3, afarin: 16 }, rewards: [{ rule: 'quiz_perfect' }] })

  // The free quiz was used up by the first round, so a new session id on the same day brings no
  // other.
  expect(await ask('offer', 'two')).toMatchObject({ status: 'none', freeLeft: 0 })
  // A day in seconds, after which a free quiz is left again.
  await control('POST', 'clock', { advance: 86_400 })
  await signIn(triedMobile)
  expect(await ask('offer', 'three')).toMatchObject({ status: 'preparing', freeLeft: 1 })
})

test('a voice answer must be a WAV file of 16 kHz, and silence gives no text', async () => {
  const { client } = openTestApi()
  const { call, signIn } = client()
  await signIn(triedMobile)
  const send = async (file: Buffer) =>
    call('POST', 'zerivu/voice-answer', { audio: file.toString('base64'), format: 'wav', kind: 'text', question: '؟' })
  const { wavFile } = await import('@/quiz/answers/voice/encodeWav')
  // One second of sound at 16,000 samples per second, all zero and therefore silent.
  const silent = Buffer.from(wavFile(new Float32Array(16_000)))
  const loud = Buffer.from(wavFile(new Float32Array(16_000).fill(0.5)))
  expect((await send(silent)).body).toEqual({ text: '' })
  expect((await send(loud)).body.text).toContain('نمونه')
  // The request still says `wav`, so it passes the schema and is refused for its bytes.
  expect((await send(Buffer.from('webm'.repeat(40)))).status).toBe(422)
})
