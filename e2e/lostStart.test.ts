/*
 * Cuts off the packages script and checks that the page loads once, offers a button in an alert,
 * and loads a second time when that is pressed. The page's clock is faked, so that the test can
 * run through the app's waits.
 */
import { expect, test } from 'vitest'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()

test('a first script that never arrives doesn’t reload the page without end: it says what to do, and then goes on', async () => {
  const context = await world.newContext()
  await context.route('**/assets/packages-*.js', route => route.abort('connectionreset'))
  const page = await context.newPage()
  let loads = 0
  page.on('request', request => {
    if (request.isNavigationRequest()) loads++
  })
  await page.clock.install()
  await page.goto('/')
  const again = page.getByRole('alert').getByRole('button')
  await expect
    .poll(async () => {
      // Each poll moves the page's clock on by five seconds, so that timers come due without a
      // real wait.
      await page.clock.runFor(5000)
      return again.count()
    })
    .toBe(1)
  expect(loads).toBe(1)

  // The route has to go before the click, or the second load would lose its script too.
  await context.unrouteAll()
  await again.click()
  await page.clock.runFor(100)
  await expect.poll(() => loads).toBe(2)
  await page.clock.resume()
  await waitForApp(page)
})
