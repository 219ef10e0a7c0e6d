import type { Page } from 'playwright-core'

/**
 * Keeps the page's requests for an address waiting, before they reach routes made earlier. Returns the function that lets
 * them go on, and all later ones at once.
 */
export async function hold(page: Page, address: string) {
  let release = () => {}
  const released = new Promise<void>(resolve => {
    release = resolve
  })
  await page.route(address, route => released.then(() => route.fallback()))
  return release
}
