/*
 * Takes one student through the check-answer route, first without a session and then signed in,
 * and looks at what comes back for right, unreadable and trapped answers.
 */
import { expect, test } from 'vitest'
import { newMobile, openTestApi } from '../testClient'

test('answers that the device can not judge are judged by the words of the key', async () => {
  const api = openTestApi()
  const student = api.client()
  const problem = { question: 'آب از کجا به کجا می‌رود؟', key: 'از محیط رقیق به غلیظ', steps: [], traps: [] }
  const judge = async (answer: string, more = {}) =>
    (await student.call('POST', 'zerivu/check-answer', { ...problem, answer, ...more })).body
  expect((await student.call('POST', 'zerivu/check-answer', { ...problem, answer: 'غلیظ' })).status).toBe(401)

  await student.signIn(newMobile)
  expect(await judge('محیط رقیق به محیط غلیظ')).toMatchObject({ verdict: 'right' })
  // The key is a number and the answer has a unit, so the slash is read as a decimal point.
  expect(await judge('1/5 N', { key: '1.5 N' })).toMatchObject({ verdict: 'right' })
  // What can't be read may be right, so it is not called wrong.
  for (const [answer, key] of [
    ['از خاک', problem.key],
    ['غلیظ', problem.key],
    ['3/x+1', '3/(x+1)'],
    ['آب', 'H2O'],
  ] as const)
    expect(await judge(answer, { key })).toMatchObject({ error: { code: 'ANSWER_NOT_READ' } })
  const traps = [{ answer: 'از ریشه', why: 'ریشه فقط آب را می‌گیرد.' }]
  // A matching trap decides before the words of the key do, and its reason becomes the feedback.
  expect(await judge('از ریشه', { traps })).toMatchObject({ verdict: 'wrong', feedback: traps[0]!.why })
  // A blank key passes the schema, which only limits its length, and is refused when no expected
  // answer can be parsed from it.
  expect((await student.call('POST', 'zerivu/check-answer', { ...problem, key: ' ', answer: '5' })).status).toBe(422)
  await api.close()
})
