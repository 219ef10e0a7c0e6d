/*
 * Runs sign-in and onboarding through the API as the app would, with a clock that the tests can
 * move. The first two tests follow a code from its request to its end: used, guessed at, too old
 * or asked for too often. The others check that a new student's gifts are paid once and that a bad
 * profile leaves onboarding open.
 */
import { expect, test } from 'vitest'
import { sessionSchema, userSchema } from '@/core/session/records'
import { gradeIdOf, majorIdOf } from '../onboarding/catalog'
import { newMobile, openTestApi } from '../testClient'
import { triedMobile } from './students'

/**
 * Differs from the code it is given, whatever was drawn: 111111 gives 222222, and any other code
 * gives 111111.
 */
const wrongCode = (code: string) => (code === '111111' ? '222222' : '111111')

test('a code opens its flow once, in time and in few tries', async () => {
  const { client, control } = openTestApi()
  const { call, startLogin } = client()
  // Gives the error code of the refusal, or undefined when the sign-in went through.
  const verify = async (flow: object) => (await call('POST', 'auth/login/otp/verify', flow)).body.error?.code

  const flow = await startLogin(triedMobile)
  expect(await verify({ ...flow, code: wrongCode(flow.code) })).toBe('INVALID_OTP')
  const other = await startLogin(newMobile)
  // The other number's flow has its own code, hashed together with its own flow id.
  expect(await verify({ ...flow, flow_id: other.flow_id })).toBe('INVALID_OTP')
  expect(await verify(flow)).toBeUndefined()
  // The sign-in before deleted the flow, so even the right code finds nothing to open.
  expect(await verify(flow)).toBe('INVALID_LOGIN_FLOW')

  const guessed = await startLogin(triedMobile)
  // Five wrong guesses use up the tries of this code, after which the right one is refused as
  // well.
  for (let i = 0; i < 5; i++) await verify({ ...guessed, code: wrongCode(guessed.code) })
  expect(await verify(guessed)).toBe('OTP_EXPIRED')

  const late = await startLogin(triedMobile)
  // A code lasts 180 seconds, so 181 is just past its end. The flow lasts thirty minutes and can
  // still be sent a new code.
  await control('POST', 'clock', { advance: 181 })
  expect(await verify(late)).toBe('OTP_EXPIRED')
  expect((await call('POST', 'auth/login/otp/request', late)).body).toMatchObject({
    status: 'accepted',
    bale_delivery: 'unavailable',
  })
  // This is the old code again. The flow now holds the hash of the new one, so the answer is no
  // longer that it expired.
  expect(await verify(late)).toBe('INVALID_OTP')
})

test('a number gets only so many codes', async () => {
  const { client } = openTestApi()
  const { call } = client()
  const start = () => call('POST', 'auth/login/start', { mobile: newMobile, client_kind: 'web' })
  // Each start sends a code to this number, as it has no password. Twenty fit in the window and
  // the next is refused.
  for (let i = 0; i < 20; i++) expect((await start()).status).toBe(200)
  const refused = await start()
  expect(refused.body.error.code).toBe('OTP_RATE_LIMITED')
  expect(Number(refused.headers.get('retry-after'))).toBeGreaterThan(0)
})

const profile = {
  first_name: 'مینا',
  // As long as the form takes it.
  last_name: 'ر'.repeat(64),
  gender: 'girl',
  education: { stage: 'school', grade_id: gradeIdOf(11), major_id: majorIdOf('tajrobi') },
}

test('a new student gets each gift once, also when the last answer was lost', async () => {
  const { client } = openTestApi()
  const { call, signIn } = client()
  const session = sessionSchema.parse((await signIn(newMobile, { campaign: 'MEHR_1405' })).body)
  expect(session).toMatchObject({ onboarding_required: true, signup_gift: { velmor: 20, afarin: 100 } })

  const first = userSchema.parse((await call('PUT', 'me/onboarding', profile)).body)
  expect(first.rewards.map(({ currency, amount }) => [currency, amount])).toEqual([
    ['velmor', 50],
    ['afarin', 200],
  ])
  // Stands for a retry by an app that never saw the first answer: the same user comes back, but
  // with no rewards to show again.
  const again = userSchema.parse((await call('PUT', 'me/onboarding', profile)).body)
  expect(again).toEqual({ ...first, rewards: [] })
  // The 20 and 50 velmor are the campaign and onboarding gifts, counted once each. The afarin are
  // 100 and 200 from the same two.
  expect((await call('GET', 'velmor/wallet')).body).toMatchObject({ total: 60 + 20 + 50, afarin: 300 })
  expect((await call('GET', 'auth/session')).body).toMatchObject({ onboarding_required: false, signup_gift: null })
})

// Each row spoils one part of a valid profile, so that the refusal can come from nothing else.
test.each([
  ['a missing name', { last_name: ' ' }, 'PROFILE_INCOMPLETE'],
  ['a grade that needs a major', { education: { ...profile.education, major_id: null } }, 'PROFILE_INCOMPLETE'],
  ['an unknown grade', { education: { ...profile.education, grade_id: 5 } }, 'INVALID_PROFILE'],
])('onboarding refuses %s', async (_what, wrong, code) => {
  const { call, signIn } = openTestApi().client()
  await signIn(newMobile)
  expect((await call('PUT', 'me/onboarding', { ...profile, ...wrong })).body.error.code).toBe(code)
  expect((await call('GET', 'auth/session')).body.onboarding_required).toBe(true)
})
