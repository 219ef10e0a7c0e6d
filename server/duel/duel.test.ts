/*
 * Plays duels through the API as the app would, with several signed-in students on one server.
 * openDuels gives each student a small set of calls whose replies are mostly parsed by the app's
 * own schemas, so a reply of the wrong shape fails the test as well. Time passes by moving the
 * server's clock, and playTurn answers rightly or wrongly on purpose with keys taken from the
 * question bank.
 */
import { expect, test } from 'vitest'
import {
  type DuelDetail,
  duelAnswerReplySchema,
  duelDetailSchema,
  duelListSchema,
  duelTurnSchema,
} from '@/duel/data/duelRecords'
import { findSampleBook } from '../library/sampleBooks'
import { questionsOf } from '../questions/questionBank'
import { crowdStudents } from '../room/crowdStudents'
import { openTestApi } from '../testClient'

const [negar, arash, hasti] = ['09120000012', '09120000011', '09120000014']
const bio = 1101
const request = { bookId: bio, topicId: null, presenceId: null, code: null, friend: null, random: true }

/**
 * The right answers come straight from the bank, because the API withholds them until a question
 * is answered.
 */
const keys = new Map(questionsOf(findSampleBook(bio)!).map(({ id, correctAnswer }) => [id, correctAnswer]))

async function openDuels() {
  const api = openTestApi()
  // Without this, each create would wait for the seconds of writing in real time.
  await api.control('PATCH', 'duels', { writing: [0, 0] })
  async function student(mobile: string) {
    const { call, signIn } = api.client()
    await signIn(mobile)
    const duelCall = (id: string, move: string, body?: object) => call('POST', `duels/${id}/${move}`, body)
    return {
      call,
      // Returns the body unparsed, since many tests expect an error here. Random is off unless the
      // test passes no argument or asks for it, so a code or a friend is the only way given.
      create: async (more: object = { random: true }) =>
        (await call('POST', 'duels', { ...request, random: false, ...more })).body,
      duel: async (id: string) => duelDetailSchema.parse((await call('GET', `duels/${id}`)).body),
      list: async () => duelListSchema.parse((await call('GET', 'duels')).body),
      next: async (id: string) => duelTurnSchema.parse((await duelCall(id, 'next')).body),
      answer: async (id: string, questionId: string, response: object | null) =>
        duelAnswerReplySchema.parse((await duelCall(id, 'answer', { questionId, response })).body),
      notices: async () =>
        (await call('GET', 'play/live?after=0')).body.notices.map(({ kind }: { kind: string }) => kind),
    }
  }
  // Advances the server's clock; the test itself doesn't wait.
  return { ...api, student, wait: (seconds: number) => api.control('POST', 'clock', { advance: seconds }) }
}
type Student = Awaited<ReturnType<Awaited<ReturnType<typeof openDuels>>['student']>>

/** Plays the turn to its end. Returns how many questions it had. */
async function playTurn(student: Student, id: string, isRight: boolean, check?: (duel: DuelDetail) => void) {
  // After the last answer, next is called once more and reports done, so count holds just the
  // questions answered. The check runs between dealing and answering, when a question is open and
  // a leak would show.
  for (let count = 0; ; count++) {
    const { question, done } = await student.next(id)
    check?.(await student.duel(id))
    if (done || !question) return count
    const key = keys.get(question.id) as { index?: number; value?: boolean }
    // The index moves on by one within four choices, so key 3 gives 0; a true or false key is
    // turned round.
    const wrong = 'index' in key ? { index: (key.index! + 1) % 4 } : { value: !key.value }
    await student.answer(id, question.id, isRight ? key : wrong)
  }
}

test('two students play a whole duel, and neither learns anything too early', async () => {
  const { student } = await openDuels()
  const [first, second] = [await student(negar), await student(arash)]
  const { code, link } = (await second.call('GET', 'duels/code')).body
  expect(link).toContain(`duel=${code}`)
  // Types the code as a person might: a space in front, small letters, and a hyphen after the
  // third character. The server has to find its owner all the same.
  const typed = encodeURIComponent(` ${code.slice(0, 3).toLowerCase()}-${code.slice(3)}`)
  expect((await first.call('GET', `duels/code/${typed}`)).body).toMatchObject({ code, firstName: 'آرش' })
  const { id } = await first.create({ code })

  // Until the student has answered a question, she may see neither the opponent's answer to it nor
  // its key or citation, and at most one such question is open at a time.
  const checkSecrets = ({ questions }: DuelDetail) => {
    for (const place of questions) {
      if (!place.me) expect(place.opponent).toBeNull()
      if (!place.me && place.question) expect(place.question).toMatchObject({ answer: null, citation: null })
    }
    const open = questions.filter(({ me, question }) => question && !me)
    expect(open.length).toBeLessThanOrEqual(1)
  }
  // The invitation goes out with the first round.
  expect((await second.list()).waiting).toEqual([])
  // The turns overlap by a round of three questions: the first student plays round 1, the second
  // rounds 1 and 2, the first 2 and 3, and the second round 3. That makes 3, 6, 6 and 3 questions,
  // nine for each.
  expect(await playTurn(first, id, true, checkSecrets)).toBe(3)
  expect((await second.list()).yourTurn).toMatchObject([{ id, canDecline: true, turnRounds: [1, 2] }])
  // The invited student learns that three questions were played, though not how.
  expect((await second.duel(id)).questions.filter(({ opponentPlayed }) => opponentPlayed)).toHaveLength(3)
  expect(await playTurn(second, id, false, checkSecrets)).toBe(6)
  expect(await playTurn(first, id, true, checkSecrets)).toBe(6)
  // Asking again after the turn has passed on deals nothing, so the count is 0.
  expect(await playTurn(first, id, true)).toBe(0)
  expect(await playTurn(second, id, false, checkSecrets)).toBe(3)

  const won = await first.duel(id)
  expect(won).toMatchObject({ status: 'finished', result: 'win', afarin: 15, me: { correct: 9 }, turnRounds: [] })
  // Nine right answers have to bring more than 162 points, so more than 18 each on average.
  expect(won.me.score).toBeGreaterThan(9 * 18)
  expect(won.questions.every(({ question, opponent }) => question?.answer?.correctAnswer && opponent)).toBe(true)
  expect(await second.duel(id)).toMatchObject({ result: 'lose', afarin: 0, opponent: { firstName: 'نگار' } })
  const { items } = (await first.call('GET', 'afarin/history')).body
  expect(items.filter(({ rule }: { rule: string }) => rule === 'duel_win')).toHaveLength(1)
  // The second student ends the duel with her own last answer, so only the first is told of the
  // result.
  expect(await first.notices()).toEqual(['duel_turn', 'duel_result'])
  expect(await second.notices()).toEqual(['duel_invite', 'duel_turn'])
  expect((await first.call('GET', 'duels/friends')).body).toMatchObject([{ firstName: 'آرش', activeDuelId: null }])
})

test('neither leaving nor a lost reply gains time or loses a question', async () => {
  const { student, wait } = await openDuels()
  const negars = await student(negar)
  const { id } = await negars.create()
  const first = await negars.next(id)
  await wait(4)
  const again = await negars.next(id)
  expect(again.question?.id).toBe(first.question?.id)
  // Asking again returns the same question with its time still running: four seconds have gone, so
  // at least four fewer remain.
  expect(first.remaining! - again.remaining!).toBeGreaterThanOrEqual(4)

  const response = keys.get(first.question!.id)!
  const reply = await negars.answer(id, first.question!.id, response)
  expect(reply).toMatchObject({ timedOut: false, question: { answer: { correct: true } } })
  const second = await negars.next(id)
  // Repeating an answer, even with another response, returns the points of the one already kept.
  expect(await negars.answer(id, first.question!.id, null)).toMatchObject({ points: reply.points, timedOut: false })

  // The second runs out while she is away, and the third before her answer comes.
  await wait(60)
  const third = await negars.next(id)
  // The index counts from 1. The third question starts with its full time, as the second had used
  // up its own.
  expect(third).toMatchObject({ index: 3, remaining: third.seconds })
  expect((await negars.duel(id)).questions[1]).toMatchObject({
    question: { id: second.question?.id },
    me: { timedOut: true },
  })
  await wait(third.seconds! + 2)
  // The response is right but comes two seconds too late, so it scores nothing and still ends the
  // turn: three played, one correct.
  const late = await negars.answer(id, third.question!.id, keys.get(third.question!.id)!)
  expect(late).toMatchObject({ points: 0, timedOut: true, duel: { myTurn: false, me: { correct: 1, played: 3 } } })
  expect(await negars.next(id)).toMatchObject({ done: true, duel: { id } })
})

test('a duel that does not take place costs nothing, and a blocked friend can invite no more', async () => {
  const { student, control } = await openDuels()
  const [first, second] = [await student(negar), await student(arash)]
  const { code } = (await second.call('GET', 'duels/code')).body
  const balance = async () => (await first.call('GET', 'velmor/wallet')).body.total
  const before = await balance()
  expect(await first.list()).toMatchObject({ price: 0, cost: 10 })
  await first.create({ code })
  expect(await first.list()).toMatchObject({ price: 10, startedToday: 1 })
  const { id } = await first.create({ code })
  // The first duel of the day was free and the second cost 10.
  expect(await balance()).toBe(before - 10)
  await playTurn(first, id, true)
  // Declines twice, as after a lost reply. The price must come back once and the block be listed
  // once.
  for (const _ of ['sent', 'again']) await second.call('POST', `duels/${id}/decline`, { block: true })
  expect(await first.duel(id)).toMatchObject({ status: 'declined', result: null })
  expect(await balance()).toBe(before)

  expect((await first.create({ code })).error).toMatchObject({ code: 'NOT_INVITED', message: expect.any(String) })
  const [block, ...more] = (await second.call('GET', 'duels/blocks')).body
  expect([block.firstName, more]).toEqual(['نگار', []])
  await second.call('DELETE', `duels/blocks/${block.id}`)
  // Leaves a total of 5, less than the price of 10.
  await control('PATCH', `accounts/${negar}`, { economy: { free: 0, reserve: 5, gifts: [] } })
  expect((await first.create({ code })).error.code).toBe('DUEL_NO_VELMOR')
  await control('PATCH', `accounts/${negar}`, { economy: { reserve: 100 } })
  // Two duels were made above, and the declined one still counts while the refused attempts don't.
  // These are the third to the fifth, and the sixth is refused.
  for (const _ of [3, 4, 5]) expect((await first.create({ code })).status).toBe('active')
  expect((await first.create({ code })).error.code).toBe('DUEL_DAILY_MAX')
})

test('a simulated opponent plays after a while, and whoever lets the time run out has lost', async () => {
  const { student, control, wait } = await openDuels()
  const only = await student(hasti)
  const { id } = await only.create()
  await playTurn(only, id, true)
  expect(await only.duel(id)).toMatchObject({ myTurn: false, opponent: { played: 0 } })
  // One second more than the longest turn of a simulated opponent, who then has played rounds 1
  // and 2, six questions.
  await wait(61)
  expect(await only.duel(id)).toMatchObject({ myTurn: true, turnRounds: [2, 3], opponent: { played: 6 } })
  await control('POST', `duels/${id}/expire`)
  expect(await only.duel(id)).toMatchObject({ status: 'finished', forfeit: 'me', result: 'lose' })

  // With null, simulated opponents stop playing, so the duels below can only end by time.
  await control('PATCH', 'duels', { opponent: null })
  // The clock is about to jump by 86,400 seconds, and her session has to outlast that.
  await control('PATCH', `accounts/${hasti}`, { session: { access_seconds: 200_000 } })
  const ignored = await only.create()
  await playTurn(only, ignored.id, true)
  const forgotten = await only.create()
  await wait(86_400)
  // Nobody finished a round in the forgotten duel, so it expires without a result. In the ignored
  // one the opponent let the time run out, which is a win, but brings no afarin.
  expect((await only.list()).finished).toMatchObject([
    { id: forgotten.id, status: 'expired', result: null },
    { id: ignored.id, forfeit: 'opponent', result: 'win', afarin: 0 },
    { id },
  ])
})

test('whoever gives up within the first round has invited nobody, who is then told of no win', async () => {
  const { student, control } = await openDuels()
  const [first, second] = [await student(negar), await student(arash)]
  const { code } = (await second.call('GET', 'duels/code')).body
  const { id } = await first.create({ code })
  // One answer out of three doesn't complete the first round, so the invitation has not gone out
  // when the time ends.
  await first.answer(id, (await first.next(id)).question!.id, null)
  await control('POST', `duels/${id}/expire`)
  expect(await first.notices()).toEqual(['duel_result'])
  await playTurn(first, (await first.create({ code })).id, true)
  expect(await second.notices()).toEqual(['duel_invite'])
})

test('a student meets nobody in a duel whom she has hidden or reported, and they have no way to her', async () => {
  const { student, control } = await openDuels()
  await control('POST', 'crowd', { size: 1 })
  const [she, he] = [await student(negar), await student(arash)]
  const idOf = async ({ call }: Student) =>
    (await call('GET', 'study/board')).body.items.find(({ is_self }: { is_self: boolean }) => is_self).presence_id
  const [hers, his] = [await idOf(she), await idOf(he)]
  const { code } = (await she.call('GET', 'duels/code')).body
  // The first of these gets its first round played and so reaches her; the second is still unknown
  // to her when she reports him.
  const [sent, begun] = [await he.create({ code }), await he.create({ code })]
  await playTurn(he, sent.id, true)
  expect((await she.list()).yourTurn).toMatchObject([{ id: sent.id }])

  await she.call('POST', 'study/room/reports', { presence_id: his, reason: 'name' })
  await she.call('POST', 'study/room/hidden', { presence_id: crowdStudents[0]!.presence_id })
  await playTurn(he, begun.id, true)
  // The report ends the duel she was invited to. The other is closed once he finishes his round,
  // and it shows up neither in her list nor among her notices.
  expect(await she.list()).toMatchObject({ yourTurn: [], finished: [{ id: sent.id, status: 'declined' }] })
  expect(await he.duel(begun.id)).toMatchObject({ status: 'declined' })
  expect(await she.notices()).toEqual(['duel_invite'])

  // A code, a presence id and a friend's id are the three ways to name an opponent, and each must
  // be shut.
  for (const way of [{ code }, { presenceId: hers }, { friend: hers }]) {
    expect((await he.create(way)).error.code).toBe('NOT_INVITED')
  }
  expect((await he.create()).opponent.firstName).toBe(crowdStudents[0]!.first_name)
  // He is reported and the only crowd student is hidden, so nobody is left for her. He can still
  // meet that crowd student, because the hiding is hers alone.
  expect((await she.create()).error.code).toBe('NO_OPPONENT')
  expect((await she.create({ friend: his })).error.code).toBe('NO_SUCH_STUDENT')
  expect((await she.call('GET', 'duels/friends')).body).toEqual([])
})

test('a random opponent is a classmate who is around, but never one who hides', async () => {
  const { student, control } = await openDuels()
  const [first] = [await student(negar), await student(arash), await student(hasti)]
  const drawn = async () => (await first.create()).opponent.firstName
  await control('PATCH', `accounts/${arash}`, { study: { preferences: { presence_enabled: false } } })
  const name = await drawn()
  // Both have signed in, yet neither may be drawn while the first of them has his presence turned
  // off.
  expect(['آرش', 'هستی']).not.toContain(name)
  await control('PATCH', `accounts/${arash}`, { study: { preferences: { presence_enabled: true } } })
  expect(await drawn()).toBe('آرش')
})
