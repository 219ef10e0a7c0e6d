import type { Page } from 'playwright-core'

/**
 * Keeps the page's requests for an address waiting. Returns a function that lets them go on to the routes made earlier,
 * and every later one at once.
 */
export async function hold(page: Page, address: string) {
  let release = () => {}
  const released = new Promise<void>(resolve => {
    release = resolve
  })
  await page.route(address, route => released.then(() => route.fallback()))
  return release
}
