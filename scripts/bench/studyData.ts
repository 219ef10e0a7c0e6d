/*
 * Measures the app with a long history: 5,000 tasks on the server's side and 10,000 rounds in the
 * device's database. The data is planted first, at full speed. Only then is the page slowed and
 * reloaded, with marks for the first drawn screen and the first task read. After a rest, one task
 * is completed, which gives the time until it shows, the time until the sync is answered and the
 * longest block of the page's thread.
 */
import { beginQuietly } from '../../e2e/support/beginQuietly'
import { planTasks } from '../../e2e/support/planTasks'
import { signInPage } from '../../e2e/support/signInPage'
import { dayMs, hourMs } from '../../src/core/time/durations'
import { addDays, tehranDayKey } from '../../src/study/data/days/calendar'
import { type Bench, slowDown, timePress } from './measuring'

const mobile = '09120000012'
const tasksPerDay = 10
const shownDay = '[data-day-pane]:not([inert])'

/** A student of several years: what reading the device's data and one change of a task cost. */
export async function measureStudyData({ context, control }: Bench) {
  const today = tehranDayKey()
  // Indexes 0 to 9 fall on today, 10 to 19 on yesterday, and 4999 lies 499 days back. Only today's
  // ten are open, so the press below finds a task to complete.
  const tasks = Array.from({ length: 5000 }, (_, index) => {
    const due_date = addDays(today, -Math.floor(index / tasksPerDay))
    return { title: `کار ${index}`, book_id: 1101, due_date, is_completed: due_date < today }
  })
  await beginQuietly(control, mobile, { study: planTasks(tasks) })

  const page = await context.newPage()
  await signInPage(page, control, mobile)
  await page.goto('/#/study/tasks')
  const firstTask = page.locator(`${shownDay} article`).first()
  await firstTask.waitFor({ timeout: 60_000 })
  // The newest round is a day old, and each further one lies 8 hours earlier, so the 10,000 reach
  // back some 3,333 days.
  const finished = Array.from({ length: 10_000 }, (_, index) => Date.now() - dayMs - 8 * index * hourMs)
  await page.evaluate(
    storeRounds,
    finished.map(time => new Date(time).toISOString()),
  )

  await slowDown(page)
  // An init script takes effect from the next navigation on, so it must be added before the reload
  // that it is to time.
  await page.addInitScript(() => {
    new MutationObserver((_, watch) => {
      const isDrawn = performance.getEntriesByName('drawn').length > 0
      if (!isDrawn && document.getElementById('device-screen')) performance.mark('drawn')
      if (!document.querySelector('[data-day-pane] article')) return
      performance.mark('read')
      watch.disconnect()
    }).observe(document, { subtree: true, childList: true })
  })
  await page.reload()
  await page.waitForFunction(() => performance.getEntriesByName('read').length > 0, null, { timeout: 180_000 })
  const [drawn, read] = await page.evaluate(() =>
    ['drawn', 'read'].map(name => performance.getEntriesByName(name)[0]!.startTime),
  )
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  await page.waitForTimeout(8000)

  await page.evaluate(() => {
    // Without this, the search below could find a sync from before the press and end at once.
    performance.clearResourceTimings()
    new PerformanceObserver(list => {
      for (const { startTime: start, duration } of list.getEntries()) {
        // Long tasks reach observers only. As measures they stay on the page's timeline, where
        // they can be read by name later.
        performance.measure('standstill', { start, duration })
      }
    }).observe({ type: 'longtask' })
    performance.mark('tapped')
  })
  const [shown] = await timePress(
    page,
    `${shownDay} [aria-label="انجام شد"]`,
    `${shownDay} [aria-label="باز کردن دوباره"]`,
  )
  const sent = await page.evaluate(async () => {
    let answer: PerformanceEntry | undefined
    while (!answer) {
      // A request is listed once it has ended, so its start plus its duration is the moment when
      // the answer was complete.
      await new Promise(resolve => setTimeout(resolve, 50))
      answer = performance.getEntriesByType('resource').find(({ name }) => name.endsWith('/api/v1/study/sync'))
    }
    return answer.startTime + answer.duration - performance.getEntriesByName('tapped')[0]!.startTime
  })
  await page.waitForTimeout(3000)
  const standstills = await page.evaluate(() =>
    performance.getEntriesByName('standstill').map(({ duration }) => duration),
  )
  const student = '5,000 tasks, 10,000 rounds'
  // The 0 is the result when no task was long enough to be reported; without it, an empty list
  // would give -Infinity.
  return {
    [`${student}: read at start`]: read! - drawn!,
    [`${student}: a changed task shown`]: shown!,
    [`${student}: … and known to the server`]: sent,
    [`${student}: … longest standstill of the page`]: Math.max(0, ...standstills),
  }
}

/** Runs in the page: rounds finished on this device, three a day. */
async function storeRounds(finished: string[]) {
  // Opens the database without a version or an upgrade step, so the app must have created the
  // `sessions` store before.
  const opening = indexedDB.open('orvane-study')
  await new Promise(resolve => {
    opening.onsuccess = resolve
  })
  const transaction = opening.result.transaction('sessions', 'readwrite')
  for (const [index, completedAt] of finished.entries()) {
    const round = { id: `round-${index}`, bookId: 1101, bookRef: 'bio-11', elapsedSeconds: 1500, isFullPomodoro: true }
    transaction.objectStore('sessions').put({ ...round, rounds: 1, completedAt, syncEventId: '', synced: true })
  }
  // Waits for the whole transaction, not for single puts, so the reload finds every round stored.
  await new Promise(resolve => {
    transaction.oncomplete = resolve
  })
  opening.result.close()
}
