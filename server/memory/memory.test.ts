import { expect, test } from 'vitest'
import { openTestApi } from '../testClient'

const mobile = '09120000012'

const answer = (values: string[]) => ({ values, source: 'card' })

async function openMemory() {
  const api = openTestApi()
  const student = api.client()
  await student.signIn(mobile)
  const profile = async () => (await student.call('GET', 'me/memory/profile')).body
  const cards = async (query: string) => (await student.call('GET', `me/memory/cards?${query}`)).body.cards
  return { api, student, profile, cards }
}

test('the first answer to a question earns afarin, and no later one earns or is promised any', async () => {
  const { student, profile, cards } = await openMemory()
  const first = await student.call('PUT', 'me/memory/traits/goal.focus', answer(['konkur']))
  expect(first.body.rewards).toMatchObject([{ rule: 'know_me', amount: 5 }])
  const second = await student.call('PUT', 'me/memory/traits/goal.focus', answer(['finals']))
  expect(second.body.rewards).toEqual([])
  expect(await profile()).toMatchObject({
    known: 1,
    groups: [{ items: [{ values: ['finals'], guess: false }, {}] }, {}, {}, {}],
  })
  await student.call('DELETE', 'me/memory/traits/goal.focus')
  expect(await cards('surface=deck&limit=2')).toMatchObject([{ dimension: 'goal.focus', afarin: 0 }, { afarin: 5 }])
})

test('home and chat ask three questions a day, the deck all, and none once they are switched off', async () => {
  const { api, student, cards } = await openMemory()
  const [first] = await cards('surface=home&limit=3')
  await student.call('POST', `me/memory/traits/${first.dimension}/skip`)
  expect(await cards('surface=chat&limit=3&mode=lesson')).toHaveLength(2)
  expect(await cards('surface=deck&limit=40')).toHaveLength(10)
  await api.control('POST', 'clock', { advance: 86_400 })
  await student.signIn(mobile)
  expect(await cards('surface=home&limit=3')).toHaveLength(3)
  await student.call('PUT', 'me/memory/settings', { cards: false })
  expect(await cards('surface=home&limit=3')).toEqual([])
  expect((await student.call('GET', 'me/memory/cards')).status).toBe(422)
})

test('a study type comes with the fifth answer, and the own choice goes first', async () => {
  const { student, profile } = await openMemory()
  const answers = {
    'goal.focus': ['konkur'],
    'goal.deadline': ['year'],
    'habit.daily_hours': ['h6'],
    'habit.focus_span': ['m90'],
  }
  await student.call('PUT', 'me/memory/intake', { answers })
  expect((await profile()).persona).toMatchObject({ persona: null, need: 5, have: 4 })
  await student.call('PUT', 'me/memory/traits/subject.weak', answer(['physics']))
  expect((await profile()).persona).toMatchObject({ persona: { id: 'marathon' }, picked: false })
  await student.call('PUT', 'me/memory/settings', { persona: 'explorer' })
  expect((await profile()).persona).toMatchObject({ persona: { id: 'explorer' }, picked: true })
})

test('what is said in the chat becomes a guess and a fact, and all is gone when the student says so', async () => {
  const { student, profile } = await openMemory()
  const ask = (text: string, requestId: string) =>
    student.call('POST', 'chat', {
      messages: [{ role: 'user', parts: [{ type: 'text', text }] }],
      trigger: 'submit-message',
      action: 'chat',
      mode: 'counsel',
      requestId,
      conversationId: 'c',
      cards: [],
    })
  // The answer is a stream, which this client can't read.
  await ask('من سه‌شنبه‌ها کلاس زبان دارم. فیزیک برام سخته', 'request-1').catch(() => {})
  expect(await profile()).toMatchObject({ guesses: [{ dimension: 'subject.weak', values: ['physics'] }] })
  expect((await profile()).other_facts).toHaveLength(1)
  await student.call('DELETE', 'me/memory')
  expect(await profile()).toMatchObject({ known: 0, guesses: [], other_facts: [] })
})
