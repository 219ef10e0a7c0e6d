import { expect, test } from 'vitest'
import { triedMobile } from '../auth/students'
import { createApi } from '../createApi'
import { sampleBooks } from '../library/sampleBooks'
import { figuresOf, pictureOf } from './figures'

const api = createApi({ dataFile: null, control: true })
const ask = (path: string, body?: object, token = '') =>
  api.fetch(
    new Request(`http://localhost${path}`, {
      method: body ? 'POST' : 'GET',
      headers: { 'content-type': 'application/json', ...(token && { authorization: `Bearer ${token}` }) },
      body: body && JSON.stringify(body),
    }),
  )

async function signIn() {
  const start = await ask('/api/v1/auth/login/start', { mobile: triedMobile, client_kind: 'native' })
  const { flow_id } = await start.json()
  const { code } = await (await ask(`/control/codes?mobile=${triedMobile}`)).json()
  return (await (await ask('/api/v1/auth/login/otp/verify', { flow_id, code })).json()).access_token as string
}

test('every figure of the books has its picture', () => {
  const figures = sampleBooks.flatMap(figuresOf)
  expect(figures.length).toBeGreaterThan(50)
  for (const figure of figures) expect(pictureOf(figure).length, figure.figure).toBeGreaterThan(1000)
})

test('whoever has its address sees a figure until that expires, and a student gets another one', async () => {
  let token = await signIn()
  const renew = (id: string) => ask(`/api/v1/library/figures/${encodeURIComponent(id)}`, undefined, token)
  const { id, url, expiresAt } = await (await renew('bio-11-pdf:neuron')).json()
  expect(id).toBe('bio-11-pdf:neuron')

  const picture = await ask(url)
  expect([picture.status, picture.headers.get('content-type')]).toEqual([200, 'image/webp'])
  expect(Buffer.from(await picture.arrayBuffer()).toString('latin1', 8, 12)).toBe('WEBP')
  const statusOf = async (path: string) => (await ask(path)).status
  expect(await statusOf(url.replace('neuron', 'eye'))).toBe(403)
  expect(await statusOf(url.replace('Expires=3600', 'Expires=36000'))).toBe(403)

  await ask('/control/clock', { now: Date.parse(expiresAt) })
  expect(await statusOf(url)).toBe(403)
  token = await signIn()
  expect(await statusOf((await (await renew(id)).json()).url)).toBe(200)

  expect((await renew('bio-11-pdf:none')).status).toBe(404)
  expect((await ask('/api/v1/library/figures/bio-11-pdf:neuron')).status).toBe(401)
})
