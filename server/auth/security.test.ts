/*
 * Follows one account through setting, using and changing a password, and tries the rules for new
 * passwords one by one. The long test depends on its order: the fresh code allows the first
 * password, then the clock moves on so that only the old password counts.
 */
import { expect, test } from 'vitest'
import { sessionSchema } from '@/core/session/records'
import { openTestApi } from '../testClient'
import { checkNewPassword } from './password'
import { triedMobile } from './students'

test('a password is set with a fresh code, changed with the old one, and signs in', async () => {
  const { client, control } = openTestApi()
  const { call, signIn, tokens } = client('native')
  await signIn(triedMobile)
  const password = 'آبی-دریا-42'
  const put = (body: object) => call('PUT', 'me/security/password', body)

  // The account has neither a password nor a recently checked code, so nothing proves the owner
  // yet.
  expect((await put({ new_password: password })).body.error.code).toBe('REAUTHENTICATION_REQUIRED')
  await call('POST', 'auth/reauth/otp/request', {})
  const { code } = (await control('GET', `codes?mobile=${triedMobile}`)).body
  expect((await call('POST', 'auth/reauth/otp/verify', { code })).status).toBe(200)
  // Taken before the password changes, as the test later signs on with this older token.
  const { refresh } = tokens
  const session = sessionSchema.parse((await put({ new_password: password })).body)
  expect(session.password_enabled && session.refresh_token).toBeTruthy()
  // If that answer had been lost, the app would still have the token from before.
  expect((await call('POST', 'auth/refresh', { refresh_token: refresh })).status).toBe(200)

  // The checked code opens password changes for 600 seconds. One second more and the current
  // password is needed again.
  await control('POST', 'clock', { advance: 601 })
  await signInWithPassword(password, 200)
  await signInWithPassword(`${password}!`, 401)
  expect((await put({ new_password: 'sabz-jangal-7', current_password: 'x' })).body.error.code).toBe(
    'INVALID_CREDENTIALS',
  )
  expect((await put({ new_password: 'sabz-jangal-7', current_password: password })).status).toBe(200)
  // No current password is sent along, and the time after the code is over.
  expect((await call('DELETE', 'me/security/password')).body.error.code).toBe('REAUTHENTICATION_REQUIRED')
  await signInWithPassword('sabz-jangal-7', 200)

  // Uses a client of its own, like a second device, so the first one keeps its session.
  async function signInWithPassword(given: string, status: number) {
    const other = client()
    const { body } = await other.call('POST', 'auth/login/start', { mobile: triedMobile, client_kind: 'web' })
    expect(body.next_step).toBe('password')
    const answer = await other.call('POST', 'auth/login/password', { flow_id: body.flow_id, password: given })
    expect(answer.status).toBe(status)
  }
})

// Each password is meant to trip one rule. The one with the control character has nine characters,
// enough to pass the length check, and the Persian digits show that they are folded to Latin ones
// first.
test.each([
  ['short-7', 'PASSWORD_LENGTH_INVALID'],
  ['a\u0007bcdefgh', 'PASSWORD_INVALID_CHARACTERS'],
  ['x۹۱۲۰۰۰۰۰۰۱', 'PASSWORD_CONTAINS_MOBILE'],
  ['12345678', 'PASSWORD_TOO_COMMON'],
  ['۱۱۱۱۱۱۱۱', 'PASSWORD_TOO_COMMON'],
  ['Password', 'PASSWORD_TOO_COMMON'],
])('the password %j is refused', (password, code) => {
  // Given a string, toThrow searches the error's message, so a Refusal has to carry its code
  // there.
  expect(() => checkNewPassword(password, triedMobile)).toThrow(code)
})
