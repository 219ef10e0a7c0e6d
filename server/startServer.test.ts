import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { triedMobile } from './auth/students'
import { type RunningServer, startServer } from './startServer'

let folder: string
let server: RunningServer
const start = (more = {}) =>
  startServer({
    port: 0,
    staticDir: path.join(folder, 'dist'),
    dataFile: path.join(folder, 'data/state.json'),
    control: true,
    ...more,
  })

const post = (address: string, body: object) =>
  fetch(server.url + address, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(body),
  })

beforeEach(async () => {
  folder = mkdtempSync(path.join(tmpdir(), 'velmor-server-'))
  for (const [file, text] of Object.entries({
    'secret.html': 'secret',
    'dist/index.html': 'app',
    'dist/auth/mobile/index.html': 'mobile',
    'dist/legal/terms.html': 'terms',
    'dist/sw.js': 'worker',
    'dist/assets/main-a1B2c3D4.js': 'script',
  })) {
    mkdirSync(path.dirname(path.join(folder, file)), { recursive: true })
    writeFileSync(path.join(folder, file), text)
  }
  server = await start()
})
afterEach(async () => {
  await server.close()
  rmSync(folder, { recursive: true })
})

test.each([
  ['/', 'app', 'no-cache'],
  ['/auth/mobile?returnTo=%2F', 'mobile', 'no-cache'],
  ['/legal/terms', 'terms', 'no-cache'],
  ['/onboarding/name', 'app', 'no-cache'],
  ['/sw.js', 'worker', 'no-cache'],
  ['/assets/main-a1B2c3D4.js', 'script', 'public, max-age=31536000, immutable'],
  ['/assets/gone-a1B2c3D4.js', '404 Not Found', 'no-cache'],
  ['/%2e%2e%2fsecret', '404 Not Found', 'no-cache'],
  ['/..%5csecret.html', '404 Not Found', 'no-cache'],
])('%s answers %j', async (address, text, caching) => {
  const answer = await fetch(server.url + address)
  expect(await answer.text()).toBe(text)
  expect(answer.headers.get('cache-control')).toBe(caching)
})

test.each([
  ['bytes=1-3', 206, 'ork'],
  ['bytes=-2', 206, 'er'],
  ['bytes=9-1', 416, ''],
  ['bytes=60-', 416, ''],
])('the range %s of a file answers %d', async (range, status, text) => {
  const answer = await fetch(`${server.url}/sw.js`, { headers: { range } })
  expect([answer.status, await answer.text()]).toEqual([status, text])
})

test('a cut connection loses the work before, but only the answer after', async () => {
  const login = { mobile: triedMobile, client_kind: 'web' }
  const wasSent = async () => (await fetch(`${server.url}/control/codes?mobile=${triedMobile}`)).ok
  const address = '/api/v1/auth/login/start'

  await post('/control/faults', { path: address, method: 'post', cut: 'before', times: 1 })
  await expect(post(address, login)).rejects.toThrow()
  expect(await wasSent()).toBe(false)

  await post('/control/faults', { path: address, cut: 'after', times: 1 })
  await expect(post(address, login)).rejects.toThrow()
  expect(await wasSent()).toBe(true)
  expect((await post(address, login)).status).toBe(200)

  await post('/control/faults', { path: address, status: 503, body: { error: { code: 'DOWN' } } })
  for (let i = 0; i < 2; i++) expect(await (await post(address, login)).json()).toEqual({ error: { code: 'DOWN' } })
  await fetch(`${server.url}/control/faults`, { method: 'DELETE' })
  expect((await post(address, login)).status).toBe(200)

  const calls = await (await fetch(`${server.url}/control/log?path=${address}&method=POST`)).json()
  expect(calls.map((call: { status: number }) => call.status)).toEqual([null, null, 200, 503, 503, 200])
  expect(calls[0]).toMatchObject({ body: login, headers: { 'content-type': 'application/json' } })
})

test('a restart goes on with what was answered, and --fresh begins anew', async () => {
  const { flow_id } = await (
    await post('/api/v1/auth/login/start', { mobile: '09350000001', client_kind: 'web' })
  ).json()
  const { code } = await (await fetch(`${server.url}/control/codes?mobile=09350000001`)).json()
  // The file as it is when the answer has come: the process may end at any moment.
  const kept = readFileSync(path.join(folder, 'data/state.json'), 'utf8')
  // In quotes, because the same digits can occur in a time or an id.
  expect(kept).not.toContain(`"${code}"`)
  await server.close()
  writeFileSync(path.join(folder, 'data/state.json'), kept)

  server = await start()
  expect((await post('/api/v1/auth/login/otp/verify', { flow_id, code })).status).toBe(200)
  await server.close()
  server = await start({ fresh: true, control: false })
  expect((await post('/api/v1/auth/login/otp/verify', { flow_id, code })).status).toBe(401)
  expect((await post('/control/reset', {})).status).toBe(404)
})
