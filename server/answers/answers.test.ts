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
  expect(await judge('از غلیظ به رقیق')).toMatchObject({ verdict: 'partial', slip: expect.any(String) })
  expect(await judge('از خاک')).toEqual({ verdict: 'wrong', feedback: expect.stringContaining('جواب مسئله') })
  expect(await judge('715', { key: '720' })).toMatchObject({ verdict: 'wrong', slip: 'خطای محاسبه' })
  expect(await judge('12.500', { key: '12500' })).toMatchObject({ verdict: 'right' })
  const traps = [{ answer: 'از ریشه', why: 'ریشه فقط آب را می‌گیرد.' }]
  expect(await judge('از ریشه', { traps })).toMatchObject({ verdict: 'wrong', feedback: traps[0]!.why })
  expect((await student.call('POST', 'zerivu/check-answer', { ...problem, key: ' ', answer: '5' })).status).toBe(422)
  await api.close()
})
