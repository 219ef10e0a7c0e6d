/*
 * Plays a device that works offline against a server whose pages another device has changed. A
 * test syncs, lets the student act, writes the other device's count straight into `pages`, and
 * syncs again. Server and device must then agree on the count.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer, openPage, sessionOf } from '@/core/testPage'
import type { ReadingChange } from '../store/readingRecords'
// Compiled here, so that the first test does not wait for it.
import '../store/readingSync'

// The server in these tests does what the real one does: it takes each event once, and per page the latest change. Each
// test says what the student did on another device.

interface Sent {
  events: { id: string; occurred_at: string; payload: ReadingChange }[]
}

const minutesAgo = (minutes: number) => Date.now() - 60_000 * minutes
/**
 * Per page, the count and the time of the change that set it; a change that isn't later is
 * ignored.
 */
let pages: Record<string, [count: number, at: number]>
let isMute: boolean

beforeEach(() => {
  localStorage.clear()
  // Only Date is faked, so real timers still run while the tests decide which change is later.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-03-25T08:00:00Z') })
  pages = {}
  isMute = false
  const taken = new Set<string>()
  fakeServer(({ path, body }) => {
    if (!path.endsWith('/sync')) {
      const counts = Object.fromEntries(Object.entries(pages).map(([page, [count]]) => [page, count]))
      return { body: { books: [{ book_ref: 'bio', volumes: { '': counts }, rounds: {} }] } }
    }
    const { events } = body as Sent
    for (const { id, occurred_at, payload } of events) {
      if (taken.has(id)) continue
      taken.add(id)
      for (const [page, count] of Object.entries(payload.pages)) {
        const at = Date.parse(occurred_at)
        if (at > (pages[page]?.[1] ?? 0)) pages[page] = [count, at]
      }
    }
    // The events are already applied here, so a mute server has taken the reading although the
    // device never hears of it.
    return isMute ? undefined : { body: { acked_event_ids: events.map(({ id }) => id) } }
  })
  return () => vi.useRealTimers()
})

async function openDevice() {
  const core = await openPage()
  await core.claimAccountOwner(sessionOf('student'))
  const [{ progressEdits }, { readPageCounts }, { syncReading }] = await Promise.all([
    import('./progressEdits'),
    import('../store/pageCounts'),
    import('../store/readingSync'),
  ])
  // Without volumes the counts lie under the key '', and without spans the current round is 1.
  return { ...progressEdits('bio', [], []), countOf: (page: number) => readPageCounts('bio')[page] ?? 0, syncReading }
}
type Device = Awaited<ReturnType<typeof openDevice>>

const log = (device: Device, read = true) => device.logReading([12], 1, read, null)
const study = (device: Device) => device.studyPage(12, null)

/**
 * The last two numbers are the count before and the one expected. Logging or rereading adds to the
 * 3 from elsewhere and gives 4; staying on a page only raises it to round 1, so 3 remains.
 */
const acts: [string, (device: Device) => void, before: number, result: number][] = [
  ['was logged once more', log, 0, 4],
  ['was read again', device => device.readPageAgain(12, null), 1, 4],
  ['was only stayed on', study, 0, 3],
  [
    'was logged by mistake',
    device => {
      log(device)
      log(device, false)
    },
    0,
    3,
  ],
  [
    'had been marked unread before that',
    device => {
      log(device, false)
      // Ten minutes pass, so the other device's change, dated five minutes ago, is later than the
      // unread mark and wins.
      vi.setSystemTime(Date.now() + 600_000)
    },
    1,
    3,
  ],
  ['was marked unread after that', device => log(device, false), 1, 0],
]
test.each(acts)('a page that was read three times elsewhere, and %s offline', async (_, act, before, result) => {
  const device = await openDevice()
  if (before) pages[12] = [before, minutesAgo(60)]
  await device.syncReading()
  act(device)
  pages[12] = [3, minutesAgo(5)]
  await device.syncReading()
  expect([pages[12]![0], device.countOf(12)]).toEqual([result, result])
})

test('reading whose acknowledgement is lost counts once, and what follows it too', async () => {
  const device = await openDevice()
  pages[12] = [3, minutesAgo(5)]
  log(device)
  isMute = true
  await device.syncReading()
  isMute = false
  device.readPageAgain(12, null)
  await device.syncReading()
  // Three readings elsewhere, one logged and one more afterwards make 5; counting the
  // unacknowledged one twice would give 6.
  expect([pages[12]![0], device.countOf(12)]).toEqual([5, 5])
})
