import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { catalog } from '../server/library/catalog'
import { desktop, openWorld, phone, waitForApp } from './support/world'

// The root screen with stand-ins for the screens of the areas.

const world = await openWorld()
const mobile = '09120000012'
const biology = catalog.find(({ slug }) => slug === 'bio-11')!.id
const patience = { timeout: 10_000 }
const touch = { viewport: phone, hasTouch: true, isMobile: true }

/** The pages of the stack that the student can see or swipe to, and the address. */
const view = (page: Page) =>
  page.evaluate(() => {
    const top = document.querySelector('[data-page-key]:not([data-paused])')
    const title = [...(top?.querySelectorAll('h1') ?? [])].find(heading => !heading.closest('[aria-hidden]'))
    return `${title?.textContent} ${location.hash}`
  })
const see = (page: Page, expected: string) => expect.poll(() => view(page), patience).toBe(expected)

/** Presses a button of the page on top. */
const press = (page: Page, name: string) =>
  page.locator('[data-page-key]:not([data-paused])').getByRole('button', { name, exact: true }).click()
const back = (page: Page) => page.evaluate(() => history.back())

async function openRoot(route = '#/home', options: object = touch) {
  const page = await world.open(`/dev/root${route}`, { mobile, ...options })
  await page.locator('[data-page-key]').first().waitFor()
  return page
}

type Point = [x: number, y: number]

/** A finger from one point to the other, slow enough not to be a flick. */
async function swipe(page: Page, [x, y]: Point, [toX, toY]: Point) {
  const session = await page.context().newCDPSession(page)
  const steps = 12
  for (let step = 0; step <= steps; step++) {
    const point = { x: x + ((toX - x) * step) / steps, y: y + ((toY - y) * step) / steps }
    await session.send('Input.dispatchTouchEvent', { type: step ? 'touchMove' : 'touchStart', touchPoints: [point] })
    await page.waitForTimeout(25)
  }
  await page.waitForTimeout(200)
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('a link to a place in a book waits for a slow catalogue, and Back walks down to the library', async () => {
  await world.control.addFault({ path: '/api/v1/library/books', delay: 1500 })
  const page = await openRoot('#/book/bio-11/read?p=12')
  await see(page, 'library #/library')
  await see(page, 'reader #/book/bio-11/read?p=12')
  await back(page)
  await see(page, 'book bio-11 #/book/bio-11')
  await back(page)
  await see(page, 'library #/library')
  await world.control.clearFaults()
})

test("a link to a book that is newer than the device's catalogue waits for the server", async () => {
  const path = '/api/v1/library/books'
  const page = await world.open(path, { mobile })
  const yesterdays = JSON.parse((await page.locator('pre').innerText()).replaceAll('"bio-11"', '"bio-old"'))
  await world.control.addFault({ path, status: 200, body: yesterdays })
  await page.goto('/dev/root#/book/bio-old')
  await see(page, 'book bio-old #/book/bio-old')

  await world.control.clearFaults()
  await world.control.addFault({ path, delay: 1500, times: 1 })
  await page.goto('/dev/root#/book/bio-11')
  await see(page, 'book bio-11 #/book/bio-11')
})

test('a swipe changes the tab when it goes all the way, and a press glides there at once', async () => {
  const page = await openRoot()
  await see(page, 'home #/home')
  await swipe(page, [150, 700], [230, 700])
  await see(page, 'home #/home')
  await swipe(page, [40, 700], [350, 700])
  await see(page, 'study #/study')
  const tabs = await page.evaluate(() => {
    const seen: string[] = []
    const screen = document.getElementById('device-screen')!
    new MutationObserver(() => seen.push(screen.dataset.screenLabel!)).observe(screen, {
      attributeFilter: ['data-screen-label'],
    })
    Object.assign(window, { seen })
    return seen
  })
  expect(tabs).toEqual([])
  await page.getByRole('button', { name: 'پروفایل' }).click()
  await see(page, 'profile #/profile')
  await page.waitForTimeout(1000)
  expect(await page.evaluate(() => (window as unknown as { seen: string[] }).seen)).toEqual(['profile'])
})

test('a page is swiped away to go back, and is found as it was left', async () => {
  const page = await openRoot('#/library')
  await see(page, 'library #/library')
  await press(page, 'کتاب')
  await see(page, 'book b1 #/book/b1')
  await press(page, 'شمارش ۰')
  const frame = page.locator('[data-page-key="1/book:b1"] [data-scroll-frame]')
  await frame.evaluate(element => element.scrollTo(0, 400))

  // Half the way, and on a list that itself moves sideways, the page stays.
  await swipe(page, [300, 600], [220, 600])
  await frame.evaluate(element => element.scrollTo(0, 0))
  const strip = (await page.locator('[data-page-key="1/book:b1"] [data-strip]').boundingBox())!
  await swipe(page, [350, strip.y + 40], [40, strip.y + 40])
  await see(page, 'book b1 #/book/b1')

  await frame.evaluate(element => element.scrollTo(0, 400))
  await swipe(page, [370, 600], [30, 600])
  await see(page, 'library #/library')
  await press(page, 'کتاب')
  await see(page, 'book b1 #/book/b1')
  await page.getByRole('button', { name: 'شمارش ۱' }).waitFor()
  expect(await frame.evaluate(element => element.scrollTop)).toBe(400)
  // The swipe itself showed the page leaving; the button has yet to.
  const leaving = page.locator('[data-anim="slide-out"]').waitFor()
  await press(page, 'برگشت')
  await leaving
})

test('a page pulled down without a network says so', async () => {
  const page = await openRoot()
  await see(page, 'home #/home')
  await page.evaluate(() => Object.defineProperty(navigator, 'onLine', { value: false }))
  await swipe(page, [200, 300], [200, 400])
  expect(await page.getByText('اینترنت وصل نیست').count()).toBe(0)
  await swipe(page, [200, 300], [200, 560])
  await page.getByText('اینترنت وصل نیست').waitFor()
})

test('on a wide window the tutor stands beside the page, and goes over it when the window gets narrow', async () => {
  // Without a book the tutor would ask for one, in a sheet that Back closes first.
  await world.control.changeAccount(mobile, { zerivu: { book_id: biology } })
  const page = await openRoot('#/home', { viewport: desktop })
  const tutor = page.locator('section[aria-label="dazo"]').filter({ visible: true })
  const widths = async () =>
    [await page.locator('[data-page-key]').boundingBox(), await tutor.boundingBox()].map(box => Math.round(box!.width))
  await page.getByRole('button', { name: 'بپرس از dazo' }).click()
  await see(page, 'home #/home')
  expect(await widths()).toEqual([782, 410])
  await page.setViewportSize({ width: 900, height: 800 })
  await see(page, 'home #/ai')
  expect(await widths()).toEqual([812, 640])
  await back(page)
  await see(page, 'home #/home')
  await expect.poll(() => tutor.count()).toBe(0)

  await page.setViewportSize(desktop)
  await expect.poll(async () => (await page.locator('[data-page-key]').boundingBox())?.width).toBe(1192)
  await page.evaluate(() => location.assign('#/ai'))
  await tutor.waitFor()
  await see(page, 'home #/home')
})

test("the phone's back button closes the page, then the tab, then the app; foreign links leave it", async () => {
  const { shell, page } = await world.openPhone(mobile, touch)
  await page.goto('/dev/root#/study')
  await see(page, 'study #/study')
  await press(page, 'اتاق')
  await see(page, 'studyCrowd #/study/crowd')
  const pressBack = () => shell.send(page, 'App', 'backButton', { canGoBack: true })
  const hasLeft = () => shell.calls.some(({ method }) => method === 'exitApp')
  for (const left of ['study #/study', 'home #/home']) {
    await pressBack()
    await see(page, left)
  }
  expect(hasLeft()).toBe(false)
  await pressBack()
  await expect.poll(hasLeft, patience).toBe(true)

  const opened = await page.evaluate(() => {
    const addresses: string[] = []
    window.open = address => {
      addresses.push(new URL(address!).hostname)
      return null
    }
    // The second only begins as the app's own address does.
    for (const address of ['https://velmor.example/', `${location.origin}@evil.example/`, '/#/library']) {
      const link = document.createElement('a')
      link.href = address
      document.getElementById('device-screen')!.append(link)
      link.click()
      link.remove()
    }
    return addresses
  })
  expect(opened).toEqual(['velmor.example', 'evil.example'])
  await see(page, 'library #/library')
})

test('a page whose feature is switched off is left again', async () => {
  await world.control.changeAccount(mobile, { flags: { zerivu_memory: false } })
  const page = await world.open('/#/memory', { mobile })
  await waitForApp(page)
  await expect.poll(() => page.evaluate(() => location.hash), patience).toBe('#/profile')
})
