import { beforeEach, expect, test, vi } from 'vitest'
import { challengeBoardSchema, challengeStateSchema } from '@/study/room/data/challenge'
import { sampleBooks } from '../library/sampleBooks'
import { questionsOf } from '../questions/questionBank'
import { openTestApi } from '../testClient'

const keys = new Map(sampleBooks.flatMap(questionsOf).map(question => [question.id, question.correctAnswer]))

// A fresh server takes the days before its first one as closed, so that one has to be the day of play.
vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-12-29T09:00:00Z') })

let api: ReturnType<typeof openTestApi>
beforeEach(() => {
  api = openTestApi()
})

async function student(mobile: string) {
  const { call, signIn } = api.client()
  await signIn(mobile)
  const read = async () => challengeStateSchema.parse((await call('GET', 'study/challenge')).body)
  const board = async () => challengeBoardSchema.parse((await call('GET', 'study/challenge/board')).body)
  const answer = (question_id: string, response: unknown) =>
    call('POST', 'study/challenge/answers', { question_id, response })
  const play = async (seconds: number) => {
    const { questions } = challengeStateSchema.parse((await call('POST', 'study/challenge/start', {})).body)
    await api.control('POST', 'clock', { advance: seconds })
    for (const { id } of questions) await answer(id, keys.get(id))
  }
  return { call, read, board, answer, play }
}

const ready = () => api.control('POST', 'clock', { advance: 10 })

test('the questions are written first, are the same for the whole grade, and keep their answers until one is given', async () => {
  const [one, two] = [await student('09120000012'), await student('09120000013')]
  expect(await one.read()).toMatchObject({ status: 'preparing', questions: [] })
  expect((await one.call('POST', 'study/challenge/start', {})).status).toBe(409)
  // The table already says which day it is.
  expect((await one.board()).day).toBe('2026-12-29')
  await ready()
  expect(await one.read()).toMatchObject({ status: 'ready', started: false, questions: [] })

  const first = (await one.call('POST', 'study/challenge/start', {})).body
  await api.control('POST', 'clock', { advance: 30 })
  const again = (await one.call('POST', 'study/challenge/start', {})).body
  expect(again.started_at).toBe(first.started_at)
  expect(JSON.stringify(first.questions)).not.toMatch(/correctAnswer|explanation/)
  const others = (await two.call('POST', 'study/challenge/start', {})).body.questions
  expect(others).toEqual(first.questions)

  const [question] = first.questions
  const wrong =
    question.type === 'mcq'
      ? { index: (keys.get(question.id) as { index: number }).index === 0 ? 1 : 0 }
      : { value: !(keys.get(question.id) as { value: boolean }).value }
  const grade = (await one.answer(question.id, wrong)).body.question.answer
  expect(grade).toMatchObject({ correct: false, correctAnswer: keys.get(question.id) })
  expect((await one.answer(question.id, keys.get(question.id))).body.question.answer).toEqual(grade)
})

test('midnight pays the best three once, in the order of answers and time, and never somebody who is hidden', async () => {
  await api.control('POST', 'crowd', { size: 0 })
  const [slow, quick, hidden] = [
    await student('09120000011'),
    await student('09120000012'),
    await student('09120000018'),
  ]
  await api.control('PATCH', 'accounts/09120000018', { study: { preferences: { presence_enabled: false } } })
  await slow.read()
  await ready()
  await hidden.play(5)
  await quick.play(20)
  await slow.play(40)
  expect(await slow.read()).toMatchObject({ finished: true, result: { correct: 5, rank: 2, players: 2 } })
  expect((await slow.board()).items.map(({ first_name, rank, is_self }) => [first_name, rank, is_self])).toEqual([
    ['نگار', 1, false],
    ['آرش', 2, true],
  ])

  const prizeOf = async ({ call }: typeof slow) =>
    (await call('GET', 'afarin/history')).body.items.filter(({ rule }: { rule: string }) => rule === 'challenge')
  await api.control('POST', 'clock', { advance: 2 * 86_400 })
  const [again, first, third] = [
    await student('09120000011'),
    await student('09120000012'),
    await student('09120000018'),
  ]
  expect(await prizeOf(first)).toMatchObject([{ amount: 50 }])
  expect(await prizeOf(again)).toMatchObject([{ amount: 30 }])
  expect(await prizeOf(third)).toEqual([])
  expect(await again.read()).toMatchObject({ started: false })
})

test('a challenge that was not finished by midnight takes no more answers, and says why', async () => {
  const { read, call, answer } = await student('09120000012')
  await read()
  await ready()
  const { questions } = (await call('POST', 'study/challenge/start', {})).body
  await api.control('POST', 'clock', { now: '2026-12-29T20:30:01Z' })
  await api.control('PATCH', 'accounts/09120000012', { session: { access_seconds: 86_400 } })
  const refused = await answer(questions[0].id, keys.get(questions[0].id))
  expect([refused.status, refused.body.error.message]).toEqual([404, expect.stringContaining('نیمه‌شب')])
  expect(await read()).toMatchObject({ day: '2026-12-30', started: false })
})
