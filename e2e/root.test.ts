import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { triedMobile } from '../server/auth/students'
import { catalog } from '../server/library/catalog'
import { beginQuietly } from './support/beginQuietly'
import { hold } from './support/hold'
import { desktop, openWorld, phone, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const biology = catalog.find(({ slug }) => slug === 'bio-11')!.id
const patience = { timeout: 15_000 }
const touch = { viewport: phone, hasTouch: true, isMobile: true }

/** The title of the page on top, and the address. The reader has no title. */
const view = (page: Page) =>
  page.evaluate(() => {
    // Pages that are covered or left stay in the document with a pause mark, so the one on top is
    // the first without it. Headings inside a hidden part are passed over, as they are not what
    // the student sees.
    const top = document.querySelector('[data-page-key]:not([data-paused])')
    const title = [...(top?.querySelectorAll('h1') ?? [])].find(heading => !heading.closest('[aria-hidden]'))
    // Without a title the text starts with the space, which is why the reader is expected as '
    // #/book/bio-11/read?p=12'.
    return `${title?.textContent ?? ''} ${location.hash}`
  })
const see = (page: Page, expected: string) => expect.poll(() => view(page), patience).toBe(expected)

const home = 'سلام، سارا #/home'
const study = 'مطالعه #/study'
const library = 'کتابخانه #/library'
const room = 'اتاق مطالعه #/study/crowd'
const book = 'زیست‌شناسی یازدهم #/book/bio-11'

const back = (page: Page) => page.evaluate(() => history.back())

/**
 * Options given by a test replace the touch settings as a whole. The wide window therefore comes
 * without touch.
 */
async function openRoot(route = '#/home', options: object = touch) {
  await beginQuietly(control, triedMobile)
  const page = await world.open(`/${route}`, { mobile: triedMobile, ...options })
  await waitForApp(page)
  return page
}

type Point = [x: number, y: number]

/** A finger from one point to the other, slow enough not to be a flick. */
async function swipe(page: Page, [x, y]: Point, [toX, toY]: Point) {
  const session = await page.context().newCDPSession(page)
  const steps = 12
  // Step 0 puts the finger down and twelve moves follow, 25 milliseconds apart, so the way takes
  // about a third of a second. The last move lands exactly on the end point.
  for (let step = 0; step <= steps; step++) {
    const point = { x: x + ((toX - x) * step) / steps, y: y + ((toY - y) * step) / steps }
    await session.send('Input.dispatchTouchEvent', { type: step ? 'touchMove' : 'touchStart', touchPoints: [point] })
    await page.waitForTimeout(25)
  }
  // The finger rests before it is lifted, so its speed has died away and only the distance can
  // decide.
  await page.waitForTimeout(200)
  // The protocol wants an empty list of points when the last finger leaves.
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('a link to a place in a book waits for a slow catalogue, and Back walks down to the library', async () => {
  await beginQuietly(control, triedMobile)
  const page = await (await world.newContext(touch)).newPage()
  await world.signIn(page, triedMobile)
  // With the catalogue held back the app cannot know the book yet. The library stands in until the
  // answer is let go.
  const answer = await hold(page, '**/api/v1/library/books')
  await page.goto('/#/book/bio-11/read?p=12')
  await see(page, library)
  answer()
  await see(page, ' #/book/bio-11/read?p=12')
  // The link was opened directly, yet the book and the library have to lie beneath the reader, as
  // if the student had walked there.
  for (const left of [book, library]) {
    await back(page)
    await see(page, left)
  }
})

test("a link to a book that is newer than the device's catalogue waits for the server", async () => {
  await beginQuietly(control, triedMobile)
  const path = '/api/v1/library/books'
  const page = await world.open(path, { mobile: triedMobile })
  // Chrome shows the bare answer inside a pre element, so the real list can be read from the page.
  // Renaming one slug gives a list that has bio-old and lacks bio-11, and the visit below leaves
  // that list with the device.
  const yesterdays = JSON.parse((await page.locator('pre').innerText()).replaceAll('"bio-11"', '"bio-old"'))
  await control.addFault({ path, status: 200, body: yesterdays })
  await page.goto('/#/book/bio-old')
  await see(page, book.replace('bio-11', 'bio-old'))

  await control.clearFaults()
  // The true list comes 1.5 seconds late, so for a while the app has nothing but the old one, in
  // which bio-11 is missing. It must not give up on the link in that time.
  await control.addFault({ path, delay: 1500, times: 1 })
  // From one fragment to another the browser keeps the page. Going by way of a different document
  // makes the app start anew.
  await page.goto('/manifest.json')
  await page.goto('/#/book/bio-11')
  await see(page, book)
})

test('a swipe changes the tab when it goes all the way, and a press glides there at once', async () => {
  const page = await openRoot()
  await see(page, home)
  const { y } = (await page.getByRole('heading', { name: 'سلام، سارا' }).boundingBox())!
  // This swipe covers 80 pixels and has to spring back. The next covers 310 and changes the tab.
  await swipe(page, [150, y], [230, y])
  await see(page, home)
  await swipe(page, [40, y], [350, y])
  await see(page, study)
  // The handle keeps the list alive in the page, where the observer goes on adding each new label.
  // It is read after the glide.
  const passed = await page.evaluateHandle(() => {
    const tabs: string[] = []
    const screen = document.getElementById('device-screen')!
    new MutationObserver(() => tabs.push(screen.dataset.screenLabel!)).observe(screen, {
      attributeFilter: ['data-screen-label'],
    })
    return tabs
  })
  await page.getByRole('navigation').getByRole('button', { name: 'پروفایل' }).click()
  await see(page, 'سارا محمدی #/profile')
  // A label that came late would be missed without this pause. The list has to hold the target
  // alone, with none of the tabs that lie on the way.
  await page.waitForTimeout(1000)
  expect(await passed.jsonValue()).toEqual(['profile'])
})

test('a link that comes while the tabs glide leads to the whole of its tab', async () => {
  const page = await openRoot()
  await see(page, home)
  // Tells how far the tab in use is from the left edge of the window. The paused tabs lead to the
  // common parent, and the one child without the mark is measured. Zero means that the tab fills
  // its place and the glide is not stuck halfway.
  const offset = () =>
    page.evaluate(() => {
      const tabs = [...document.querySelector('section[data-paused]')!.parentElement!.children]
      return Math.abs(tabs.find(tab => !tab.hasAttribute('data-paused'))!.getBoundingClientRect().x)
    })
  // Each pair is the tab that is pressed and the place to which the link then leads. The link
  // comes 100 milliseconds after the press, while the first glide is still on its way.
  for (const [tab, expected] of [
    ['پروفایل', study],
    ['خانه', library],
  ] as const) {
    await page.getByRole('navigation').getByRole('button', { name: tab, exact: true }).click()
    await page.waitForTimeout(100)
    // The address is the last word of the expected text: 'مطالعه #/study' gives '#/study'.
    await page.evaluate(address => location.assign(address), expected.split(' ').at(-1)!)
    await see(page, expected)
    await expect.poll(offset).toBe(0)
  }
})

test('a page is swiped away to go back, and is found as it was left', async () => {
  const page = await openRoot('#/study')
  const enterRoom = () => page.getByRole('button', { name: 'ورود به اتاق مطالعه' }).filter({ visible: true }).click()
  const groups = page.getByRole('tab', { name: 'گروه‌های من' })
  const frame = page.locator('[data-page-key$="/crowd"] [data-scroll-frame]')
  await enterRoom()
  await see(page, room)

  // Half the way, and on a list that itself moves sideways, the page stays.
  const title = (await frame.getByRole('heading', { name: 'اتاق مطالعه' }).boundingBox())!
  await swipe(page, [300, title.y], [220, title.y])
  const things = (await frame.getByRole('region', { name: 'میز تو' }).getByRole('list').boundingBox())!
  // The finger goes nearly the whole width of the list, which would be enough for the page. It
  // stays because the list takes the movement for itself.
  await swipe(page, [things.x + things.width - 10, things.y + 15], [things.x + 10, things.y + 15])
  await see(page, room)

  // The chosen tab and the scroll position are changed here, so that the return below can tell a
  // page that was kept from one that was built anew.
  await groups.click()
  await frame.evaluate(element => element.scrollTo(0, 400))
  await swipe(page, [370, 600], [30, 600])
  await see(page, study)
  await enterRoom()
  await see(page, room)
  expect(await groups.getAttribute('aria-selected')).toBe('true')
  await expect.poll(() => frame.evaluate(element => element.scrollTop)).toBe(400)
  // The swipe itself showed the page leaving; the button has yet to.
  const leaving = page.locator('[data-anim="slide-out"]').waitFor()
  await frame.getByRole('button', { name: 'بازگشت به تایمر' }).click()
  await leaving
})

test('a screen reader does not find a tab that was left while a sheet was open on it', async () => {
  // Home announces its balances, so the sheet hides each of the other tabs by itself and not all of them at once.
  const page = await openRoot()
  await page.getByRole('navigation').getByRole('button', { name: 'مطالعه' }).click()
  const newTask = page.getByRole('button', { name: 'کار تازه', exact: true })
  await newTask.click()
  const editor = page.getByRole('dialog', { name: 'کار تازه', exact: true })
  await editor.waitFor()
  // The address is changed from within the page because the open sheet covers the tabs and would
  // catch a press.
  await page.evaluate(() => location.assign('#/profile'))
  await editor.waitFor({ state: 'hidden' })
  await see(page, 'سارا محمدی #/profile')
  // A search by role skips whatever is hidden from a screen reader. Zero therefore means that the
  // button cannot be found there, even if its element is still in the document.
  expect(await newTask.count()).toBe(0)
})

test('a page pulled down without a network says so', async () => {
  const page = await openRoot()
  await see(page, home)
  // Only the browser's flag says that there is no network, while requests could still get through.
  // The message must therefore follow from the flag.
  await page.evaluate(() => Object.defineProperty(navigator, 'onLine', { value: false }))
  // A pull of 100 pixels is too short to ask for anything. The one of 260 does, and brings the
  // message.
  await swipe(page, [200, 300], [200, 400])
  expect(await page.getByText('اینترنت وصل نیست').count()).toBe(0)
  await swipe(page, [200, 300], [200, 560])
  await page.getByText('اینترنت وصل نیست').waitFor()
})

test('on a wide window the tutor stands beside the page, and goes over it when the window gets narrow', async () => {
  const page = await openRoot('#/home', { viewport: desktop })
  // Without a book the tutor would ask for one, in a sheet that Back closes first.
  await control.changeAccount(triedMobile, { zerivu: { book_id: biology } })
  const tutor = page.locator('section[aria-label="dazo"]').filter({ visible: true })
  // Gives the width of the page first and of the tutor second, rounded, because boxes can have
  // fractions.
  const widths = async () =>
    [await page.locator('[data-page-key]').boundingBox(), await tutor.boundingBox()].map(box => Math.round(box!.width))
  await page.getByRole('button', { name: 'بپرس از dazo' }).click()
  await see(page, home)
  // Both stand side by side: 782 and 410 make 1192, the width that the page has to itself further
  // down.
  await expect.poll(widths, patience).toEqual([782, 410])
  await page.setViewportSize({ width: 900, height: 800 })
  // In the narrow window the tutor gets its own address, while the page under it still gives the
  // title. Hence the home text with nothing but its address changed.
  await see(page, home.replace('home', 'ai'))
  // Together these are 1452 pixels in a window of 900, so the tutor has to lie over the page.
  await expect.poll(widths, patience).toEqual([812, 640])
  await back(page)
  await see(page, home)
  await expect.poll(() => tutor.count()).toBe(0)

  const opener = page.getByRole('button', { name: 'بپرس از dazo' })
  // Opened from the keyboard, the tutor has to hand the focus back to its button on closing.
  // Otherwise a student without a mouse would have to begin again at the top of the page.
  await opener.press('Enter')
  await tutor.waitFor()
  await page.keyboard.press('Escape')
  await expect.poll(() => tutor.count()).toBe(0)
  await expect.poll(() => opener.evaluate(button => button === document.activeElement)).toBe(true)

  await page.setViewportSize(desktop)
  await expect.poll(async () => (await page.locator('[data-page-key]').boundingBox())?.width).toBe(1192)
  // In a wide window the tutor has no address of its own. The link opens it beside the page, and
  // the address falls back to the page's.
  await page.evaluate(() => location.assign('#/ai'))
  await tutor.waitFor()
  await see(page, home)
})

test("the phone's back button closes the sheet, the page, the tab, then the app; foreign links leave it", async () => {
  await beginQuietly(control, triedMobile)
  const { shell, page } = await world.openPhone(triedMobile, touch)
  await page.goto('/#/study')
  await waitForApp(page)
  // Sends the event that the phone's button would cause. Leaving the app shows up as a recorded
  // call to exitApp.
  const pressBack = () => shell.send(page, 'App', 'backButton', { canGoBack: true })
  const hasLeft = () => shell.calls.some(({ method }) => method === 'exitApp')
  await page.getByRole('button', { name: 'کار تازه', exact: true }).click()
  const editor = page.getByRole('dialog', { name: 'کار تازه', exact: true })
  await editor.waitFor()
  // The second press comes while the sheet slides away.
  await pressBack()
  // One sheet has to use up both presses. If the second went through to the page, the student
  // would no longer be on the study tab.
  await pressBack()
  await editor.waitFor({ state: 'hidden' })
  await see(page, study)

  await page.getByRole('button', { name: 'ورود به اتاق مطالعه' }).filter({ visible: true }).click()
  await see(page, room)
  // The presses undo one level each: from the room to its tab, from the tab to home. Only from
  // home does another press leave the app.
  for (const left of [study, home]) {
    await pressBack()
    await see(page, left)
  }
  expect(hasLeft()).toBe(false)
  await pressBack()
  await expect.poll(hasLeft, patience).toBe(true)

  const opened = await page.evaluate(() => {
    const addresses: string[] = []
    // Instead of opening anything, the replacement notes the host of each address. Links that the
    // app follows itself never come here, so the list below has two names for three links.
    window.open = address => {
      addresses.push(new URL(address!).hostname)
      return null
    }
    // The second only begins as the app's own address does.
    for (const address of ['https://velmor.example/', `${location.origin}@evil.example/`, '/#/library']) {
      // In the second address all that stands before the @ is a user name and password, so its
      // host is evil.example. Comparing the first letters with the app's origin would take it for
      // an own link.
      const link = document.createElement('a')
      link.href = address
      document.getElementById('device-screen')!.append(link)
      link.click()
      link.remove()
    }
    return addresses
  })
  expect(opened).toEqual(['velmor.example', 'evil.example'])
  await see(page, library)
})

test('a page whose feature is switched off is left again', async () => {
  // The switch is set before the app loads, so the address points to a page that this student does
  // not have. The app has to end up on the profile.
  await beginQuietly(control, triedMobile, { flags: { zerivu_memory: false } })
  const page = await world.open('/#/memory', { mobile: triedMobile })
  await see(page, 'سارا محمدی #/profile')
})
