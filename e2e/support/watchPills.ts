import type { Page } from 'playwright-core'
import { expect } from 'vitest'

/** Notes from now on the highest number that a velmor pill shows, and what the pills announce. */
export async function watchPills(page: Page) {
  const seen = await page.evaluateHandle(() => {
    const seen = { highest: 0, spoken: [] as string[] }
    new MutationObserver(changes => {
      for (const change of changes) {
        const part = change.target as HTMLElement
        const text = change.addedNodes[0]?.textContent ?? ''
        if (text && part.dataset.part === 'live') seen.spoken.push(text)
        if (part.dataset.part === 'number' && part.closest('[aria-label$="ولمور"]')) {
          const number = Number(text.replace(/[۰-۹]/g, digit => `${digit.charCodeAt(0) - 0x6f0}`))
          seen.highest = Math.max(seen.highest, number)
        }
      }
    }).observe(document.body, { childList: true, subtree: true })
    return seen
  })
  return {
    /** Waits until the change has been played to its end, and returns all that was seen. */
    async after(announcement: string) {
      await expect.poll(() => seen.evaluate(seen => seen.spoken), { timeout: 30_000 }).toContain(announcement)
      await page.getByText(announcement).waitFor({ state: 'detached' })
      return seen.jsonValue()
    },
  }
}
