import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { fakeServer, openPage } from '../testPage'

beforeEach(() => localStorage.clear())

const openFlags = async () => {
  await openPage()
  return import('./featureFlags')
}

test('the server switches flags; what it no longer names returns to its default', async () => {
  const flags = await openFlags()
  const onChange = vi.fn()
  flags.subscribeFlags(onChange)
  const read = () => [flags.isFeatureEnabled('duels'), flags.isFeatureEnabled('exam_prep')]
  expect(read()).toEqual([true, false])

  let answer: object = { flags: { duels: false, exam_prep: true, unheard_of: true } }
  const server = fakeServer(() => ({ body: answer }))
  await Promise.all([flags.fetchFeatureFlags('device'), flags.fetchFeatureFlags('device')])
  expect(server.sent()).toEqual([
    expect.stringMatching(
      /^GET \/api\/v1\/public\/flags\?platform=web&channel=web&version=2\.0\.5&device_id=[\da-f-]{36}$/,
    ),
  ])
  expect(read()).toEqual([false, true])
  expect(JSON.parse(localStorage.getItem('velmor.flags.device.v1')!)).toEqual({ duels: false, exam_prep: true })

  answer = { flags: { duels: 'yes' } }
  await flags.fetchFeatureFlags('device')
  expect([read(), onChange.mock.calls.length]).toEqual([[false, true], 1])
  answer = { flags: { duels: false } }
  await flags.fetchFeatureFlags('device')
  expect([read(), onChange.mock.calls.length]).toEqual([[false, false], 2])
})

test('a new device whose first call fails asks again', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const flags = await openFlags()
  let status = 503
  fakeServer(() => ({ status, body: { flags: { exam_prep: true } } }))
  await flags.fetchFeatureFlags('device')
  status = 200
  await vi.advanceTimersByTimeAsync(60_000)
  expect(flags.isFeatureEnabled('exam_prep')).toBe(true)
})

test('only the scope that applies is heard of, and each starts with what was last known', async () => {
  localStorage.setItem('velmor.flags.v1', '{"zerivu_modes":true,"duels":"broken"}')
  localStorage.setItem('velmor.flags.device.v1', 'broken')
  const flags = await openFlags()
  const onChange = vi.fn()
  flags.subscribeFlags(onChange)
  expect(flags.isFeatureEnabled('zerivu_modes')).toBe(false)
  flags.storeFlags('account', { zerivu_modes: true, duels: false })
  expect(onChange).not.toHaveBeenCalled()
  flags.setFlagScope('account')
  expect(onChange).toHaveBeenCalledOnce()
  expect(flags.getAllFlags()).toMatchObject({ zerivu_modes: true, duels: false, exam_prep: false })
})
