import { beforeEach, expect, test, vi } from 'vitest'
import type { WireMark } from './guideApi'

const noon = Date.UTC(2027, 0, 5, 12)
const wire = (key: string, at = noon, version = 1): WireMark => ({
  key,
  version,
  state: 'done',
  at: new Date(at).toISOString(),
})

/** The fake server's state. A test can delay or fail a response through `beforeAnswer`. */
let server: Record<string, WireMark>
let extra: { marks?: unknown[]; tours?: unknown[]; rewards?: unknown[] }
let calls: string[]
let beforeAnswer: (method: string) => unknown

beforeEach(() => {
  localStorage.clear()
  server = {}
  extra = {}
  calls = []
  beforeAnswer = () => {}
})

async function answer(_: string, { method = 'GET', body = { marks: [] as WireMark[] } } = {}) {
  calls.push(`${method} ${body.marks.length}`)
  for (const mark of body.marks) server[mark.key] = mark
  const given = { marks: Object.values(server), ...extra }
  await beforeAnswer(method)
  return given
}

async function openWindow(owner: string | null = 'student') {
  vi.resetModules()
  vi.doMock('@/core/api/apiFetch', () => ({ apiFetch: answer }))
  const store = await import('./guideStore')
  if (owner) store.setGuideOwner(owner)
  return { ...store, read: store.useGuideStore.getState }
}

const isSent = (read: () => { pending: object }) => vi.waitFor(() => expect(read().pending).toEqual({}))

test('a mark made and received while the guide is fetched outlives the answer that lacks it', async () => {
  const { fetchGuide, setGuideMark, read } = await openWindow()
  let release = () => {}
  beforeAnswer = method => {
    if (method === 'GET') return new Promise<void>(resolve => (release = resolve))
  }
  const fetched = fetchGuide()
  setGuideMark('tour:home', 'done')
  await isSent(read)
  release()
  await fetched
  expect(Object.keys(read().marks)).toEqual(['tour:home'])
})

test("a mark that is sent while a tour's gift has the guide fetched outlives the answer that lacks it", async () => {
  const { fetchGuide, setGuideMark, read } = await openWindow()
  extra = { rewards: [{ rule: 'guide', kind: 'welcome', amount: 30, label: '' }] }
  let release = () => {}
  beforeAnswer = method => {
    if (method === 'GET') return new Promise<void>(resolve => (release = resolve))
  }
  setGuideMark('tour:home', 'done')
  setGuideMark('tour:library', 'skipped')
  await isSent(read)
  release()
  await fetchGuide()
  expect(Object.keys(read().marks)).toEqual(['tour:home', 'tour:library'])
})

test('only what is newer replaces a mark', async () => {
  const { setGuideMark, read } = await openWindow()
  const put = (version: number, at: number) => {
    setGuideMark('k', `${version}/${at}`, { version, at })
    return read().marks.k!.state
  }
  expect([put(2, 5), put(2, 5), put(2, 4), put(1, 9), put(2, 6), put(3, 1)]).toEqual([
    '2/5',
    '2/5',
    '2/5',
    '2/5',
    '2/6',
    '3/1',
  ])
})

test('what was seen before the first sign-in is kept; another student starts from nothing', async () => {
  const { fetchGuide, setGuideMark, markLearned, setGuideOwner, useLearnStore, read } = await openWindow(null)
  setGuideMark('tour:home', 'skipped', { at: noon })
  markLearned('ask')
  expect(calls).toEqual([])
  setGuideOwner('first')
  server = { 'tour:room': wire('tour:room') }
  await fetchGuide()
  await isSent(read)
  expect(Object.keys(server)).toEqual(['tour:room', 'tour:home'])
  expect(Object.keys(read().marks).sort()).toEqual(['tour:home', 'tour:room'])

  setGuideOwner('second')
  expect(read()).toMatchObject({ marks: {}, pending: {}, tours: null, synced: false })
  expect(useLearnStore.getState().learned).toEqual({})
})

test('marks are sent a hundred at a time, and stay pending until they get through', async () => {
  const { setGuideMark, pushGuideMarks, read } = await openWindow()
  beforeAnswer = () => {
    throw new Error('offline')
  }
  for (let index = 0; index < 130; index++) setGuideMark(`k${index}`, 'done')
  await vi.waitFor(() => expect(calls).toHaveLength(1))
  await pushGuideMarks()
  beforeAnswer = () => {}
  calls = []
  await pushGuideMarks()
  expect(Object.keys(read().pending)).toHaveLength(30)
  await pushGuideMarks()
  expect(read().pending).toEqual({})
  expect(calls).toEqual(['PUT 100', 'PUT 30'])
})

test('a mark that is made while others are sent follows at once, but what the server never confirms is not repeated', async () => {
  const { setGuideMark, pushGuideMarks, read } = await openWindow()
  beforeAnswer = async () => {
    await null
    if (calls.length === 1) setGuideMark('tour:home', 'done')
    if (calls.length > 9) throw new Error('The server is called without end')
  }
  setGuideMark('lesson:clip', 'learned')
  await pushGuideMarks()
  expect(read().pending).toEqual({})

  extra = { marks: [] }
  setGuideMark('tour:room', 'done')
  await pushGuideMarks()
  expect(calls).toEqual(['PUT 1', 'PUT 1', 'PUT 1'])
})

test('rewards are taken in once, and tours that the app cannot show are left out', async () => {
  const { setGuideMark, read } = await openWindow()
  const { useRewardQueue } = await import('@/economy/rewards')
  const tour = { id: 'a', title: 'a', icon: 'home', screen: 'home', trigger: 'screen' }
  const steps = [{ id: 's', title: 't', body: 'b', side: 'sideways' }]
  extra = {
    tours: [
      { ...tour, steps },
      { ...tour, steps: [] },
      { ...tour, steps, screen: 'settings' },
    ],
    rewards: [{ rule: 'guide', kind: 'welcome', amount: 30, label: '' }],
  }
  setGuideMark('tour:a', 'done')
  await vi.waitFor(() => expect(read().tours).toHaveLength(1))
  expect(read().tours![0]).toMatchObject({ version: 1, summary: '', steps: [{ id: 's' }] })
  expect(useRewardQueue.getState().queue).toHaveLength(1)
  expect(calls).toEqual(['PUT 1', 'GET 0'])
})
