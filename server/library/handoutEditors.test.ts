import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { triedMobile } from '../auth/students'
import { newMobile, openTestApi } from '../testClient'

const tokens = 'me/handout-ai/tokens'

test('an editor’s token is given once, belongs to one student, expires, and can be revoked', async () => {
  const folder = mkdtempSync(path.join(tmpdir(), 'velmor-'))
  const dataFile = path.join(folder, 'state.json')
  const api = openTestApi(dataFile)
  onTestFinished(async () => {
    await api.close()
    rmSync(folder, { recursive: true })
  })
  const [student, stranger] = [api.client(), api.client()]
  await student.signIn(triedMobile)
  await stranger.signIn(newMobile)
  const list = async () => (await student.call('GET', tokens)).body.tokens

  const first = (await student.call('POST', tokens, { label: 'first' })).body
  const second = (await student.call('POST', tokens, { label: 'second' })).body
  const stored = readFileSync(dataFile, 'utf8')
  expect(stored).toContain(first.id)
  expect(stored + JSON.stringify(await list())).not.toContain(first.token)

  await stranger.call('DELETE', `${tokens}/${first.id}`)
  await stranger.call('DELETE', tokens)
  await student.call('DELETE', `${tokens}/${second.id}`)
  expect(await list()).toMatchObject([{ label: 'first', expiresAt: first.expiresAt, lastUsedAt: null, expired: false }])

  await api.control('POST', 'clock', { now: first.expiresAt })
  await student.signIn(triedMobile)
  expect(await list()).toMatchObject([{ expired: true }])
  await student.call('DELETE', tokens)
  expect(await list()).toEqual([])
})
