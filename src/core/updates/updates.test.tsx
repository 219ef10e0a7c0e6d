import { beforeEach, expect, test, vi } from 'vitest'
import { decideBundle } from './check/decideBundle'
import type { CheckResult, LaunchCheckAnswer, LaunchCheckInput } from './check/launchCheck'
import { decideLaunch } from './launch/decideLaunch'
import { markVersionFailed, readOtaState } from './otaState'
import { isNewerVersion } from './versions'

const key = 'velmor.ota:v1'
const input: LaunchCheckInput = {
  flavor: 'direct',
  installedCode: 205,
  nativeVersion: '2.0.5',
  currentBundleId: 'running',
  currentVersion: '2.0.6',
  failed: ['2.0.9'],
  deviceId: '',
}
const offer = (version: string, more: object = {}) => ({
  version,
  url: 'https://a.test/b.zip',
  checksum: 'c',
  breaking: false,
  manifest_url: '',
  manifest_sha256: '',
  files_url: '',
  ...more,
})
const release = (version_code: number, force_update: boolean) => ({
  version_code,
  force_update,
  version_name: '3.0.0',
  changelog: '',
  apk_url: '',
  sha256: '',
})

beforeEach(() => localStorage.clear())

test('versions are compared number by number', () => {
  const pairs = [
    ['2.0.10', '2.0.9', true],
    ['2.0.5', '2.0.5', false],
    ['2.0.5', '2.1.0', false],
    ['2.1', '2.0.5', true],
    ['x', 'x', false],
  ] as const
  for (const [a, b, isNewer] of pairs) expect([a, b, isNewerVersion(a, b)]).toEqual([a, b, isNewer])
})

test('what the device remembers survives broken records, one by one', () => {
  for (const broken of ['{', '[]', '5']) {
    localStorage.setItem(key, broken)
    expect(readOtaState()).toEqual({ staged: null, pending: null, failed: [], strikes: null })
  }
  const pending = { fromId: 'a', toId: 'b', toVersion: '2.0.6' }
  const staged = { id: 'c', version: '2.0.7', hotfix: true }
  localStorage.setItem(key, JSON.stringify({ staged, pending, failed: ['', 1, '2.0.1'] }))
  expect(readOtaState()).toEqual({
    staged: { id: 'c', version: '2.0.7', forced: true },
    pending: null,
    failed: ['2.0.1'],
    strikes: null,
  })
})

test('of the versions that failed, the last twenty are never taken again', () => {
  const versions = Array.from({ length: 21 }, (_, index) => `1.0.${index}`)
  const { failed } = [...versions, 'builtin', '1.0.5'].reduce(markVersionFailed, readOtaState())
  expect(failed).toEqual(versions.slice(1))
})

test('a bundle is taken only if it is newer than the installed app and can be checked', () => {
  const onShipped = { ...input, currentBundleId: 'builtin', currentVersion: 'builtin' }
  const cases: [ReturnType<typeof offer>, LaunchCheckInput, string][] = [
    [offer('2.0.7'), input, 'apply'],
    [offer('2.0.6'), input, 'none'],
    [offer('2.0.4'), input, 'reset'],
    [offer('2.0.4'), onShipped, 'none'],
    [offer('builtin'), input, 'reset'],
    [offer('2.0.7', { checksum: '' }), input, 'none'],
  ]
  expect(cases.map(([bundle, device]) => decideBundle(bundle, device))).toEqual(cases.map(([, , choice]) => choice))
})

test('the launch opens the app as it is, unless something must come first', () => {
  const decide = (answer: Partial<LaunchCheckAnswer>, device = input) => {
    const result: CheckResult = { kind: 'answer', answer: { bundle: offer('2.0.6'), ...answer } }
    const decision = decideLaunch(result, device)
    return 'reason' in decision ? decision.reason : decision.kind
  }
  const bazaar: LaunchCheckInput = { ...input, flavor: 'bazaar' }
  expect([
    decide({}),
    decide({ bundle: offer('2.0.9') }),
    decide({ bundle: offer('2.0.7') }),
    decide({ native: release(206, true) }),
    decide({ native: release(205, true) }),
    decide({ native: release(206, false), bundle: offer('2.0.7') }),
    decide({ store: release(206, true) }, bazaar),
    decide({ store: release(0, true) }, bazaar),
    decide({ native: release(206, true) }, bazaar),
  ]).toEqual([
    'up-to-date',
    'failed-before',
    'download',
    'native-required',
    'up-to-date',
    'download',
    'native-required',
    'up-to-date',
    'up-to-date',
  ])
})

test('a forced update blocks the next start, unless it was made since', async () => {
  vi.resetModules()
  vi.stubEnv('DEV', false)
  vi.doMock('./skipUpdatesHere', () => ({ skipUpdatesHere: () => false }))
  vi.doMock('./controller/webCheck', () => ({ checkWebVersion: async () => {} }))
  const { runUpdateChecks } = await import('./controller/runUpdateChecks')
  const { readUpdate, selectIsBlocking, clearUpdateTarget } = await import('./controller/updateStore')
  const forced = { kind: 'pwa', version: '2.0.5', changelog: '', forced: true }
  for (const [version, blocks] of [
    ['2.0.5', false],
    ['2.0.6', true],
  ] as const) {
    localStorage.setItem('study-forced-update', JSON.stringify({ ...forced, version }))
    const stop = runUpdateChecks()
    await vi.waitFor(() => expect(selectIsBlocking(readUpdate())).toBe(blocks))
    expect(localStorage.getItem('study-forced-update') !== null).toBe(blocks)
    stop()
    clearUpdateTarget()
  }
  vi.unstubAllEnvs()
})
