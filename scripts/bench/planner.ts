import type { CDPSession } from 'playwright-core'
import { beginQuietly } from '../../e2e/support/beginQuietly'
import { planTasks } from '../../e2e/support/planTasks'
import { signInPage } from '../../e2e/support/signInPage'
import { wait } from '../../src/core/time/wait'
import { addDays, tehranDayKey } from '../../src/study/data/days/calendar'
import { type Bench, framesAfterPress, openWeakPage, slowDown, timePress } from './measuring'

const mobile = '09120000012'
const tasksPerDay = 8
const shownDay = '[data-day-pane]:not([inert])'

/** The planner of a student with 5,000 tasks: a tick, the editor, and a swipe to the next day. */
export async function measurePlanner({ browser, context, control }: Bench) {
  const today = tehranDayKey()
  const tasks = Array.from({ length: 5000 }, (_, index) => {
    const due_date = addDays(today, 7 - Math.floor(index / tasksPerDay))
    const start_time = index % 3 ? null : `1${index % tasksPerDay}:00`
    return { title: `زیست: کار ${index}`, book_id: 1101, due_date, start_time, is_completed: due_date < today }
  })
  await beginQuietly(control, mobile, { study: planTasks(tasks) })
  const page = await openWeakPage(context)
  await signInPage(page, control, mobile)
  await page.goto('/#/study/tasks')
  await page.locator(`${shownDay} article`).first().waitFor({ timeout: 60_000 })
  // The other tabs and the sheets are loaded while the page rests.
  await page.waitForTimeout(6000)
  const session = await slowDown(page)

  async function openEditor() {
    const times = await timePress(
      page,
      `${shownDay} [aria-label^="ویرایش"]`,
      '[aria-label="عنوان کار"]',
      '[aria-label="هدف"]',
    )
    await page.waitForTimeout(1500)
    await page.keyboard.press('Escape')
    await page.waitForTimeout(1500)
    return times
  }
  const [firstEditor] = await openEditor()
  const [editor, fields] = await openEditor()

  const { y } = (await page.locator(shownDay).boundingBox())!
  await browser.startTracing(page, { categories: ['disabled-by-default-devtools.timeline.frame', 'blink.user_timing'] })
  await page.evaluate(() => performance.mark('pressed'))
  await swipeRight(session, y + 150)
  await page.locator(`${shownDay}[data-day-pane="${addDays(today, 1)}"]`).waitFor()
  const frames = framesAfterPress(await browser.stopTracing())
  // The finger moves for a little over 400 ms. What follows is drawn only when something changes.
  const moving = frames.filter(at => at < frames[0]! + 400)
  const missed = Math.round((moving.at(-1)! - frames[0]!) / (1000 / 60)) - (moving.length - 1)
  await page.waitForTimeout(1500)

  const [tick] = await timePress(
    page,
    `${shownDay} [aria-label="انجام شد"]`,
    `${shownDay} [aria-label="باز کردن دوباره"]`,
  )
  return {
    '5,000 tasks: a tick shows': tick!,
    '5,000 tasks: the editor opens, as the first sheet of the page': firstEditor!,
    '5,000 tasks: the editor opens again': editor!,
    '5,000 tasks: … and has all its fields': fields!,
    '5,000 tasks: frames missed in a swipe (a count)': Math.max(0, missed),
  }
}

/** The moves are sent faster than frames are drawn and are not awaited, as a real finger doesn't wait for the page. */
async function swipeRight(session: CDPSession, y: number) {
  const touch = (type: 'touchStart' | 'touchMove', x: number) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y }] })
  await touch('touchStart', 50)
  const moves = []
  for (let x = 70; x <= 340; x += 5) {
    moves.push(touch('touchMove', x))
    await wait(8)
  }
  await Promise.all(moves)
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
