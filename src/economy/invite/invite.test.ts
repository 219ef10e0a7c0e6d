/*
 * Checks the invite wording and the grouping of reward news as plain functions, without rendering.
 */
import { expect, test } from 'vitest'
import { summarizeInviteNews } from './inviteNews'
import { inviteShareMessage, inviteSteps } from './inviteTexts'

/**
 * The two rewards differ on purpose: if a text mixed up inviter and friend, 20 would stand where
 * 10 is expected.
 */
const rewards = { inviter_velmor: 20, invitee_velmor: 10, activation_questions: 3, activation_days: 1 }
const stats = { total: 0, verified: 0, pending: 0, velmor_earned: 0 }
const info = { ...rewards, code: 'MINA24', link: 'https://app.example/?ref=MINA24', stats }

test('the message promises the friend what the friend gets', () => {
  expect(inviteShareMessage(info, null)).toMatchObject({ text: expect.stringContaining('تو ۱۰ ولمور'), url: info.link })
  const fromStore = inviteShareMessage({ ...info, invitee_velmor: 20 }, 'myket')
  // With both at 20 the shared promise is expected, after the store's name and the code.
  expect(fromStore.text).toMatch(/مایکت.*MINA24.*هر دومون ۲۰ ولمور/)
  expect(fromStore.link).toContain('myket')
})

test.each([
  [false, 3, /همون اول ۱۰ ولمور.*۲۰ ولمور هم به تو/],
  [true, 3, /همون اول ۱۰ ولمور.*۲۰ ولمور هم به تو/],
  [false, 0, /تو ۲۰ ولمور و دوستت ۱۰ ولمور/],
])('the steps name each reward (store: %s, questions: %i)', (store, activation_questions, text) => {
  // As one string, the steps can be matched by a pattern that spans several titles and notes in
  // their order.
  expect(JSON.stringify(inviteSteps({ ...rewards, activation_questions }, store))).toMatch(text)
})

// An amount of 0 is no reward, so `[20, 0]` leaves one id and a singular moment, and `[0]` leaves
// none.
test.each([
  [[0], null],
  [[20, 0], { ids: ['0'], velmor: 20, friends: 'مینا', many: false }],
  [[20, 30], { ids: ['0', '1'], velmor: 50, friends: 'مینا و رها', many: true }],
  [[20, 20, 20], { ids: ['0', '1', '2'], velmor: 60, friends: 'مینا و ۲ دوست دیگه', many: true }],
])('news of %j velmor is one moment', (amounts, moment) => {
  const names = ['مینا', 'رها', 'علی']
  const items = amounts.map((velmor, index) => ({ id: `${index}`, friend_name: names[index]!, velmor, at: '' }))
  expect(summarizeInviteNews({ items })).toEqual(moment)
})
