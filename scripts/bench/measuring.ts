import type { Browser, BrowserContext, Locator, Page } from 'playwright-core'
import type { Control } from '../../e2e/support/control'

export const slowdown = 4

/** What a measure works with. Each run gets a new context, which is a phone that has never seen the app. */
export interface Bench {
  browser: Browser
  context: BrowserContext
  control: Control
  /** The local API's. */
  port: number
}

export async function slowDown(page: Page) {
  const session = await page.context().newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  return session
}

/** With four cores, and so in low-effects mode, as the Android app always is. */
export async function openWeakPage(context: BrowserContext) {
  await context.addInitScript(() => Object.defineProperty(navigator, 'hardwareConcurrency', { value: 4 }))
  return context.newPage()
}

/** When the frames were drawn, from the press on. Slides are the compositor's work: the page's own frames don't tell. */
export function framesAfterPress(trace: Buffer) {
  const events: { name: string; ts: number }[] = JSON.parse(String(trace)).traceEvents
  const pressed = events.find(({ name }) => name === 'pressed')!.ts
  return events
    .filter(({ name, ts }) => name === 'DrawFrame' && ts > pressed)
    .map(({ ts }) => (ts - pressed) / 1000)
    .sort((one, other) => one - other)
}

/** Returns for each of `parts` the time from a press until the frame in which it is first painted. */
export function timePress(page: Page, button: string, ...parts: string[]) {
  return page.evaluate(
    ({ button, parts }) => {
      const pressedAt = performance.now()
      document.querySelector<HTMLElement>(button)!.click()
      return Promise.all(
        parts.map(async part => {
          do await new Promise(resolve => requestAnimationFrame(resolve))
          while (!document.querySelector(part))
          await new Promise(resolve => setTimeout(resolve))
          return performance.now() - pressedAt
        }),
      )
    },
    { button, parts },
  )
}

/**
 * Taps the button with a finger. Returns the time from its lift to the first frame that answers, or to the first one in
 * which something new matches `shown`. With `heldMs` 0, that is also the time from the press.
 */
export async function timeTap(button: Locator, shown = '', heldMs = 80) {
  const page = button.page()
  // At the edge of the screen it may lie under the bar of tabs.
  await button.evaluate(element => element.scrollIntoView({ block: 'center' }))
  // Meanwhile decoration begins to move again, as it does for a student who looks for a moment.
  await page.waitForTimeout(2500)
  await button.tap({ trial: true })
  const { x, y, width, height } = (await button.boundingBox())!
  const answer = await page.evaluateHandle(shown => {
    const before = new Set(shown ? document.querySelectorAll(shown) : [])
    const time = shown
      ? new Promise<Event>(resolve => {
          window.addEventListener('click', resolve, { capture: true, once: true })
        }).then(async ({ timeStamp }) => {
          do await new Promise(requestAnimationFrame)
          while (
            [...document.querySelectorAll(shown)].every(match => before.has(match)) &&
            performance.now() < timeStamp + 10_000
          )
          await new Promise(painted => setTimeout(painted))
          return performance.now() - timeStamp
        })
      : new Promise<number>(resolve => {
          // What a page does right after a frame delays its timers, but not the frame.
          new PerformanceObserver(list => {
            for (const { name, duration } of list.getEntries()) if (name === 'click') resolve(duration)
          }).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit)
          // An answer within 16 ms isn't reported.
          setTimeout(resolve, 5000, 0)
        })
    return { time }
  }, shown)
  const touch = await page.context().newCDPSession(page)
  const finger = { x: x + width / 2, y: y + height / 2 }
  const pressed = touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [finger] })
  if (heldMs) await page.waitForTimeout(heldMs)
  await Promise.all([pressed, touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })])
  await touch.detach()
  return answer.evaluate(({ time }) => time)
}

/**
 * Scrolls the frame around the element at the pace of a quick swipe, and then back to its top. Returns the longest of the
 * long tasks, or 0 if there was none.
 */
export const scrollToEnd = (inside: Locator) =>
  inside.evaluate(async element => {
    const frame = element.closest('[data-scroll-frame]')!
    const durations: number[] = []
    const observer = new PerformanceObserver(list => durations.push(...list.getEntries().map(task => task.duration)))
    observer.observe({ type: 'longtask' })
    for (let framesAtEnd = 0; framesAtEnd < 60; ) {
      await new Promise(requestAnimationFrame)
      const before = frame.scrollTop
      frame.scrollTop += 30
      framesAtEnd = frame.scrollTop === before ? framesAtEnd + 1 : 0
    }
    observer.disconnect()
    frame.scrollTop = 0
    return Math.max(0, ...durations)
  })
