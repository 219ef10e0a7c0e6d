import type { Browser, BrowserContext, Page } from 'playwright-core'
import type { Control } from '../../e2e/support/control'

export const slowdown = 4

/** What a measure works with. Each run gets a new context, which is a phone that has never seen the app. */
export interface Bench {
  browser: Browser
  context: BrowserContext
  control: Control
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
