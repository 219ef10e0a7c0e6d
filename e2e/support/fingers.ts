import type { Page } from 'playwright-core'

export interface Spot {
  x: number
  y: number
}

const steps = 8
const between = (from: Spot, to: Spot, step: number) => ({
  x: from.x + ((to.x - from.x) * step) / steps,
  y: from.y + ((to.y - from.y) * step) / steps,
})

/** Real touches, which the browser turns into scrolling or into pointer events as it would on a phone. */
export async function fingersOn(page: Page) {
  const session = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...spots: Spot[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: spots.map((spot, id) => ({ ...spot, id })) })
  return {
    tap: ({ x, y }: Spot) => page.touchscreen.tap(x, y),
    /** Doesn't wait for what the first tap does, as an impatient student doesn't either. */
    async doubleTap(spot: Spot, gapMs = 200) {
      const first = [send('touchStart', spot), send('touchEnd')]
      await page.waitForTimeout(gapMs)
      await Promise.all([...first, send('touchStart', spot), send('touchEnd')])
    },
    async drag(start: Spot, ...way: Spot[]) {
      await send('touchStart', start)
      for (const [index, to] of way.entries()) {
        for (let step = 1; step <= steps; step++) await send('touchMove', between(way[index - 1] ?? start, to, step))
      }
      // A finger that is lifted in full swing starts a fling, and the browser spends the next tap on stopping that.
      await page.waitForTimeout(120)
      await send('touchEnd')
    },
    /** Moves two fingers, one above the other, from one distance to another. */
    async pinch({ x, y }: Spot, from: number, to: number) {
      const apart = (distance: number) => [-1, 1].map(side => ({ x, y: y + (side * distance) / 2 }))
      await send('touchStart', apart(from)[0]!)
      await send('touchStart', ...apart(from))
      for (let step = 1; step <= steps; step++) await send('touchMove', ...apart(from + ((to - from) * step) / steps))
      await send('touchEnd')
    },
  }
}
