/*
 * Signs in, opens the studio from the profile page and times three choices with the processor
 * slowed. The slowdown begins only after the studio has loaded and rested, so loading is no part
 * of the figures.
 */
import { beginQuietly } from '../../e2e/support/beginQuietly'
import { signInPage } from '../../e2e/support/signInPage'
import { type Bench, openWeakPage, slowDown, timePress } from './measuring'

const mobile = '09120000001'

/** The avatar studio: how soon a tapped choice shows, with all the small pictures of the tab to be drawn anew. */
export async function measureAvatar({ context, control }: Bench) {
  await beginQuietly(control, mobile)
  const page = await openWeakPage(context)
  await signInPage(page, control, mobile)
  await page.goto('/#/profile')
  await page.getByRole('button', { name: 'آواتار و اتاق', exact: true }).click({ timeout: 60_000 })
  await page.locator('[aria-label^="چتری،"]').waitFor({ timeout: 60_000 })
  await page.waitForTimeout(3000)
  await slowDown(page)

  const choose = async (label: string) => {
    const card = `[role="dialog"] [aria-label^="${label}،"]`
    // The time ends when the same card is marked as pressed, so a card that is already chosen
    // would match at the first frame.
    const [time] = await timePress(page, card, `${card}[aria-pressed="true"]`)
    await page.waitForTimeout(2000)
    return time!
  }
  // This time is dropped. It makes another style the chosen one, so that the next press has
  // something to change.
  await choose('بلند')
  const hair = await choose('چتری')
  const garment = await choose('هودی')
  await page.getByRole('tab', { name: 'ویجت‌ها' }).click()
  await page.locator('[aria-label^="دینو کوچولو،"]').waitFor()
  await page.waitForTimeout(2000)
  return {
    'avatar studio: a tapped hair style shows': hair,
    'avatar studio: a tapped garment shows': garment,
    'avatar studio: a tapped widget shows': await choose('دینو کوچولو'),
  }
}
