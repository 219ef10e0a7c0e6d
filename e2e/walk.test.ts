import { expect, test } from 'vitest'
import { triedMobile } from '../server/auth/students'
import { catalog } from '../server/library/catalog'
import { beginQuietly } from './support/beginQuietly'
import { openWorld, phone, type World, waitForApp } from './support/world'
import { pageAddresses, rootAddresses } from './walk/addresses'
import { planWalk } from './walk/walk'

const walkMs = 120_000
const worlds = await Promise.all(Array.from({ length: 4 }, () => openWorld()))
const book_id = catalog.find(({ slug }) => slug === 'bio-11')!.id

/** Each step of the onboarding opens only after those before it have been answered. */
const onboarding = {
  firstName: 'رها',
  lastName: 'یوسفی',
  gender: 'girl',
  levelId: 3,
  branchId: 1,
  majorId: 302,
  gradeId: 111,
  returnTo: '/',
}

async function openFor({ newContext, signIn }: World, mobile?: string) {
  const context = await newContext({ viewport: phone, hasTouch: true, isMobile: true, reducedMotion: 'reduce' })
  // A link that leads out of the app leaves the page as it is.
  await context.route('https://**', route => route.fulfill({ status: 204 }))
  const page = await context.newPage()
  context.on('page', other => void other.close())
  page.on('filechooser', () => {})
  const load = async (address: string) => {
    // The app may load a page at the same moment, which breaks this off.
    await page.goto('about:blank').catch(() => page.goto('about:blank'))
    if (mobile) {
      await signIn(page, mobile)
      await page.evaluate(state => {
        // If a tap has signed her out, the app would end the new session too.
        localStorage.clear()
        sessionStorage.setItem('velmor-onboarding', JSON.stringify({ state }))
      }, onboarding)
    }
    await page.goto(address)
    await waitForApp(page)
  }
  return [page, load] as const
}

test('nothing that can be tapped leads to an error', { timeout: walkMs + 120_000 }, async () => {
  const end = Date.now() + walkMs
  const student = planWalk([...rootAddresses, ...pageAddresses], end)
  const guest = planWalk(pageAddresses, end)
  const newcomer = planWalk(pageAddresses, end)
  await Promise.all(
    worlds.map(async (world, index) => {
      await beginQuietly(world.control, triedMobile, { zerivu: { book_id } })
      if (index > 0) return student.walk(...(await openFor(world, triedMobile)))
      await guest.walk(...(await openFor(world)))
      await newcomer.walk(...(await openFor(world, '09121111111')))
    }),
  )
  const faults = [student, guest, newcomer].flatMap(walk => [...walk.faults])
  expect(faults.map(([fault, ways]) => [...ways, fault].join('\n')).join('\n\n')).toBe('')
  // A walk that finds next to nothing has tried nothing.
  expect(student.tapped.size).toBeGreaterThan(50)
})
