import { expect, test } from 'vitest'
import { triedMobile } from '../auth/students'
import { createApi } from '../createApi'

const { fetch } = createApi({ dataFile: null, control: true })

/** An empty type sends no `Content-Type` at all, as a page can do too. */
function post(path: string, content: object, type = 'application/json', headers = {}) {
  const body = new Blob([JSON.stringify(content)], { type })
  return fetch(new Request(`http://localhost/${path}`, { method: 'POST', headers, body }))
}

test.each([
  ['application/json', 200],
  ['Application/JSON; charset=utf-8', 200],
  ['text/plain', 415],
  ['text/plain; as=application/json', 415],
  ['application/x-www-form-urlencoded', 415],
  ['multipart/form-data', 415],
  ['', 415],
])('a sign-in that is sent as "%s" is answered with %d', async (type, status) => {
  const started = await post('api/v1/auth/login/start', { mobile: triedMobile, client_kind: 'web' })
  const { flow_id } = await started.json()
  const { code } = await (await fetch(new Request(`http://localhost/control/codes?mobile=${triedMobile}`))).json()
  const answer = await post('api/v1/auth/login/otp/verify', { flow_id, code }, type)
  expect([answer.status, answer.headers.getSetCookie().length > 0]).toEqual([status, status === 200])
})

test('a test may call /control, and a web page may not', async () => {
  const moveClock = async (headers: object) =>
    (await post('control/clock', { advance: 0 }, 'application/json', headers)).status
  expect(await moveClock({})).toBe(200)
  expect(await moveClock({ origin: 'http://localhost:8080' })).toBe(403)
  expect(await moveClock({ origin: 'null' })).toBe(403)
})
