import { expect, test } from 'vitest'
import { sessionSchema } from '@/core/session/records'
import { openTestApi } from '../testClient'
import { triedMobile } from './students'

test('a browser is known by its cookies, and writes only with its CSRF token', async () => {
  const { client } = openTestApi()
  const browser = client()
  const signedIn = await browser.signIn(triedMobile)
  expect(sessionSchema.parse(signedIn.body)).toMatchObject({
    onboarding_required: false,
    user: { mobile: triedMobile },
  })
  expect(signedIn.body.access_token).toBeUndefined()
  expect(signedIn.headers.getSetCookie().every(cookie => /HttpOnly.*SameSite=Strict/i.test(cookie))).toBe(true)

  const { csrf } = browser.tokens
  browser.tokens.csrf = 'x'
  expect((await browser.call('PATCH', 'me', {})).body.error.code).toBe('CSRF_VALIDATION_FAILED')
  expect((await browser.call('POST', 'auth/refresh', {})).status).toBe(403)
  expect((await browser.call('GET', 'me/pulse')).status).toBe(200)
  browser.tokens.csrf = csrf
  expect((await browser.call('PATCH', 'me', {})).status).toBe(200)
  expect((await browser.call('POST', 'auth/logout')).status).toBe(204)
  expect((await browser.call('GET', 'auth/session')).status).toBe(401)
})

test('an expired access token is refused until it is refreshed', async () => {
  const { client, control } = openTestApi()
  for (const kind of ['web', 'native'] as const) {
    const app = client(kind)
    await app.signIn(triedMobile)
    await control('POST', 'clock', { advance: 1000 })
    expect((await app.call('GET', 'me/pulse')).status).toBe(401)
    const refreshed = await app.call(
      'POST',
      'auth/refresh',
      kind === 'native' ? { refresh_token: app.tokens.refresh } : {},
    )
    expect(sessionSchema.parse(refreshed.body).user.mobile).toBe(triedMobile)
    expect((await app.call('GET', 'me/pulse')).status).toBe(200)
  }
  const app = client('native')
  await app.signIn(triedMobile)
  await control('PATCH', `accounts/${triedMobile}`, { session: { access_seconds: 0 } })
  expect((await app.call('GET', 'me/pulse')).status).toBe(401)
})

test('a refresh token serves until its successor has been used, so a lost answer signs nobody out', async () => {
  const { client, control } = openTestApi()
  const app = client('native')
  await app.signIn(triedMobile)
  const refresh = (token?: string) => app.call('POST', 'auth/refresh', { refresh_token: token })
  const old = app.tokens.refresh
  const first = await refresh(old)
  await control('POST', 'clock', { advance: 3600 })
  expect((await refresh(old)).status).toBe(200)

  // The app may have kept either of the two answers to one token.
  expect((await refresh(first.body.refresh_token)).status).toBe(200)
  expect((await refresh(old)).status).toBe(401)
  expect((await app.call('GET', 'me/pulse')).status).toBe(200)

  // Much later only a thief would send it.
  await control('POST', 'clock', { advance: 60 })
  expect((await refresh(old)).status).toBe(401)
  expect((await app.call('GET', 'me/pulse')).status).toBe(401)
})
