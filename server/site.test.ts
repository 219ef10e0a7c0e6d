import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { createSite } from './site'

const folder = mkdtempSync(path.join(tmpdir(), 'velmor-site-'))
writeFileSync(path.join(folder, 'page.js'), 'the whole script')
writeFileSync(path.join(folder, 'page.js.gz'), 'packed')
afterAll(() => rmSync(folder, { recursive: true }))

const ask = (headers = {}) =>
  createSite(folder).request('/page.js', { headers: { 'accept-encoding': 'gzip', ...headers } })

test('a browser can continue a cut file and need not fetch an unchanged one again', async () => {
  const whole = await ask()
  const etag = whole.headers.get('etag')!
  expect([await whole.text(), whole.headers.get('accept-ranges')]).toEqual(['packed', 'bytes'])

  const rest = await ask({ range: 'bytes=4-', 'if-range': etag })
  expect([rest.status, await rest.text(), rest.headers.get('etag')]).toEqual([206, 'ed', etag])
  expect([...rest.headers]).toContainEqual(['content-encoding', 'gzip'])
  const renewed = await ask({ range: 'bytes=4-', 'if-range': '"older"' })
  expect([renewed.status, await renewed.text()]).toEqual([200, 'packed'])

  expect((await ask({ 'if-none-match': etag })).status).toBe(304)
})
