import { signInPage } from '../../e2e/support/signInPage'
import { type Bench, slowDown } from './measuring'

/** A student of several years: what reading the device's data and one change of a task cost. */
export async function measureStudyData({ context, control }: Bench) {
  const mobile = '09120000012'
  const tasks = Array.from({ length: 5000 }, (_, index) => [
    `task-${index}`,
    {
      ...{ title: `کار ${index}`, priority: 'med', estimated_pomodoros: 1, is_completed: index > 9, due_date: null },
      ...{ book_id: 1101, topic_id: null, start_time: null, remind_before_minutes: null, routine_id: null },
      ...{ metrics: [], is_skipped: false, exam_section_id: null, page_from: null, page_to: null, completed_at: null },
    },
  ])
  const changed = Object.fromEntries(tasks.map(([id]) => [id, 0]))
  await control.changeAccount(mobile, { study: { tasks: Object.fromEntries(tasks), changed } })

  const page = await context.newPage()
  await signInPage(page, control, mobile)
  const figure = (name: string, value: string | number) =>
    page.locator(`[data-figure="${name}"][data-value="${value}"]`).waitFor({ timeout: 60_000 })
  await page.goto('/dev/study')
  await figure('tasks', tasks.length)
  await page.evaluate(storeRounds, 10_000)

  await slowDown(page)
  await page.addInitScript(() => {
    const watch = new MutationObserver(() => {
      const figure = document.querySelector('[data-figure="tasks"]')
      if (!figure) return
      if (!performance.getEntriesByName('drawn').length) performance.mark('drawn')
      if (figure.getAttribute('data-value') === '0') return
      performance.mark('read')
      watch.disconnect()
    })
    watch.observe(document, { subtree: true, childList: true, attributes: true })
  })
  await page.reload()
  await figure('tasks', tasks.length)
  const [drawn, read] = await page.evaluate(() =>
    ['drawn', 'read'].map(name => performance.getEntriesByName(name)[0]!.startTime),
  )
  await page.waitForTimeout(5000)
  await page.evaluate(() => {
    new PerformanceObserver(list => {
      for (const { startTime: start, duration } of list.getEntries()) {
        performance.measure('standstill', { start, duration })
      }
    }).observe({ type: 'longtask' })
    const pending = document.querySelector('[data-figure="pending"]')!
    new MutationObserver(() => performance.mark(pending.getAttribute('data-value') === '0' ? 'sent' : 'shown')).observe(
      pending,
      { attributes: true },
    )
    performance.mark('tapped')
    document.querySelector<HTMLElement>('[role=checkbox]')!.click()
  })
  await page.waitForFunction(() => performance.getEntriesByName('sent').length > 0, null, { timeout: 60_000 })
  await page.waitForTimeout(3000)
  const [tapped, shown, sent] = await page.evaluate(() =>
    ['tapped', 'shown', 'sent'].map(name => performance.getEntriesByName(name)[0]!.startTime),
  )
  const standstills = await page.evaluate(() =>
    performance.getEntriesByName('standstill').map(({ duration }) => duration),
  )
  const student = '5,000 tasks, 10,000 rounds'
  return {
    [`${student}: read at start`]: read! - drawn!,
    [`${student}: a changed task shown`]: shown! - tapped!,
    [`${student}: … and known to the server`]: sent! - tapped!,
    [`${student}: … longest standstill of the page`]: Math.max(0, ...standstills),
  }
}

/** Runs in the page: rounds finished on this device, three a day. */
async function storeRounds(count: number) {
  const opening = indexedDB.open('orvane-study')
  await new Promise(resolve => {
    opening.onsuccess = resolve
  })
  const transaction = opening.result.transaction('sessions', 'readwrite')
  for (let index = 0; index < count; index++) {
    const completedAt = new Date(Date.now() - index * 8 * 3_600_000 - 86_400_000).toISOString()
    const round = { id: `round-${index}`, bookId: 1101, bookRef: 'bio-11', elapsedSeconds: 1500, isFullPomodoro: true }
    transaction.objectStore('sessions').put({ ...round, rounds: 1, completedAt, syncEventId: '', synced: true })
  }
  await new Promise(resolve => {
    transaction.oncomplete = resolve
  })
  opening.result.close()
}
