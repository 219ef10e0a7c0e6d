import { expect, test } from 'vitest'
import { beginQuietly } from './support/beginQuietly'
import { reload } from './support/reload'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const student = '09120000001'

test('who has an account is told once that a gift is for new ones, and not in the middle of a tour', async () => {
  await beginQuietly(control, student)
  const unseen = { version: 0, state: 'skipped', at: 0 }
  await control.changeAccount(student, { guide: { marks: { 'tour:home': unseen } } })
  // The tour begins while the code is looked up.
  await control.addFault({ path: '/api/v1/campaign-offers/mehr_1405', delay: 4000, times: 1 })
  const page = await world.open('/?c=MEHR_1405', { mobile: student })
  const tour = page.locator('[data-coach-layer]').getByRole('dialog')
  const sheet = page.getByRole('dialog', { name: 'هدیهٔ ثبت‌نام' })
  await tour.waitFor({ timeout: 30_000 })
  await page.waitForTimeout(5000)
  expect(await sheet.count()).toBe(0)
  await page.evaluate(() => history.back())
  await tour.waitFor({ state: 'detached' })
  await sheet.getByText('از طرف کتاب‌شهر').waitFor()
  await sheet.getByRole('button', { name: 'فهمیدم' }).click()
  await sheet.waitFor({ state: 'detached' })

  await reload(page)
  await waitForApp(page)
  await page.waitForTimeout(3000)
  expect(await sheet.count()).toBe(0)
})
