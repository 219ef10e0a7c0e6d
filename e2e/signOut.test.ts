import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { openWorld, waitForApp } from './support/world'

// Students' browsers keep a page that was left, and show it again on Back. The test tool switches that off by default.
const world = await openWorld([], ['--disable-back-forward-cache'])
const { control } = world
const mobile = '09351112233'

beforeEach(() => control.reset())

async function signOut(page: Page) {
  await waitForApp(page)
  await page.getByRole('button', { name: 'با شمارهٔ دیگه بیا' }).click()
  await page.getByLabel('شمارهٔ موبایل').waitFor()
}

test('Back after a sign-out finds no page of the student who left', async () => {
  const page = await world.open('/onboarding/name', { mobile })
  await signOut(page)
  await page.goBack({ waitUntil: 'commit' })
  expect(new URL(page.url()).pathname).toBe('/manifest.json')
})

test('a sign-out that failed is finished when the network returns, also after the access has expired', async () => {
  const page = await world.open('/onboarding/name', { mobile })
  const logouts = async () => (await control.readLog({ path: '/api/v1/auth/logout' })).map(call => call.status)
  await control.addFault({ path: '/api/v1/auth/logout', status: 503 })
  await signOut(page)
  await page.context().setOffline(true)
  await control.clearFaults()
  await control.advanceClock(17 * 60)
  await page.context().setOffline(false)

  await expect.poll(async () => (await page.context().cookies()).map(cookie => cookie.name)).toEqual([])
  expect((await logouts()).at(-1)).toBeLessThan(300)
})
