import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { type LaunchState, launchLabel, launchProgressAt } from './launchProgress'

const state = (fields: Partial<LaunchState>): LaunchState => ({
  stage: 'check',
  from: 0,
  startedAt: 0,
  ready: false,
  ...fields,
})

test.each([
  ['creeps without a share', state({}), 900, 0.0853],
  ['stays within nine tenths of the way', state({}), 1e6, 0.135],
  ['starts where the stage began', state({ stage: 'load', from: 0.2 }), 700, 0.655],
  ['follows the share', state({ stage: 'download', from: 0.14, share: 0.5 }), 0, 0.49],
  ['is whole when ready', state({ ready: true }), 0, 1],
  ['ignores a clock set back', state({ from: 0.1 }), -5000, 0.1],
])('progress %s', (_, launch, now, expected) => {
  expect(launchProgressAt(launch, now)).toBeCloseTo(expected, 3)
})

test.each([
  [state({ note: 'native-required', stage: 'load' }), 'یه قدم تا ادامه…'],
  [state({ note: 'offline' }), 'در حال آماده‌سازی…'],
  [state({ note: 'offline', stage: 'load' }), 'بدون اینترنت؛ آفلاین باز می‌شه'],
  [state({ stage: 'download', bytes: 500 }), 'دریافت محتوای تازه (۱ کیلوبایت)'],
  [state({ stage: 'download', bytes: 1_340_000 }), 'دریافت محتوای تازه (۱٫۳ مگابایت)'],
])('label %#', (launch, label) => {
  expect(launchLabel(launch)).toBe(label)
})

const load = () => import('./launchProgress')
const resume = (value: unknown, at: number) =>
  localStorage.setItem('velmor.launch-resume:v1', JSON.stringify({ value, at }))

beforeEach(() => {
  vi.resetModules()
  localStorage.clear()
})

test('a stage begins where the progress stands, and nothing moves once ready', async () => {
  const launch = await load()
  launch.setLaunchShare(0.5)
  const reached = launchProgressAt(launch.getLaunchState(), Date.now())
  launch.enterLaunchStage('load')
  expect(launch.getLaunchState()).toMatchObject({ stage: 'load', from: reached, share: undefined })
  launch.changeLaunchState({ ready: true })
  launch.enterLaunchStage('check')
  launch.setLaunchShare(0.9)
  expect(launch.getLaunchState()).toMatchObject({ stage: 'load', share: undefined })
})

test.each([
  [0.5, -1000, 'load', 0.5],
  [0.99, -1000, 'load', 0.92],
  [0.5, -61_000, 'check', 0],
  [0.5, 60_000, 'check', 0],
  ['0.5', 0, 'check', 0],
])('a page resumes from %s, written %i ms from now', async (value, offsetMs, stage, from) => {
  resume(value, Date.now() + offsetMs)
  const { getLaunchState } = await load()
  expect(getLaunchState()).toMatchObject({ stage, from })
  expect(localStorage.length).toBe(0)
})

test.each([
  ['the device knows', false],
  ['only the search for an update finds out', true],
])('an app that opens at once still says that there is no network, if %s', async (_, onLine) => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(onLine)
  const registration = { update: () => Promise.reject(new TypeError('Failed to fetch')) }
  vi.stubGlobal(
    'navigator',
    Object.create(navigator, { serviceWorker: { value: { getRegistration: async () => registration } } }),
  )
  onTestFinished(() => {
    vi.unstubAllGlobals()
    vi.restoreAllMocks()
  })
  const launch = await load()
  launch.enterLaunchStage('load')
  if (onLine) await (await import('../updates/launch/webLaunch')).runWebLaunchUpdate()
  expect(launch.launchLabel(launch.getLaunchState())).toBe('بدون اینترنت؛ آفلاین باز می‌شه')
})
