/*
 * Runs handouts made of HTML inside the reader's sandboxed iframe and checks both sides of that
 * border. The agent in the frame and the host page talk through messages that carry a channel, and
 * what has to last goes into IndexedDB of the host. openPage signs in, swaps the file's content
 * for the test's own markup and waits until the reader is ready, and the tests then act in the
 * frame, in the host or between them. A Frame object belongs to one iframe, so it has to be
 * fetched again after a reload.
 */
import type { Frame, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { installShell } from './android/shell'
import { beginQuietly } from './support/beginQuietly'
import { fingersOn } from './support/fingers'
import { readFirst } from './support/readFirst'
import { storedRecords } from './support/storedRecords'
import { openWorld } from './support/world'

const world = await openWorld({
  // Some versions of Chromium put a tap in a sandboxed frame in the wrong place when that frame has its own process.
  args: ['--disable-features=IsolateSandboxedIframes'],
  // The tests look at the scrollbar's effect on a crop, and a headless browser hides scrollbars by default.
  ignoreDefaultArgs: ['--hide-scrollbars'],
})
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 10_000 }

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const inFrame = (page: Page) => page.frameLocator('iframe')
const marksOn = (page: Page) => inFrame(page).locator('mark[data-velmor-mark]')
/**
 * Unlike the locators above, this gives the frame that is there right now. After a reload the old
 * object is detached and must not be used again.
 */
const frameOf = async (page: Page) => (await (await page.locator('iframe').elementHandle())!.contentFrame())!

/** Opens the free handout of the biology book. With `html`, its file has that content. */
async function openPage(html?: string, { inApp = false, sandbox = '' } = {}) {
  const mark = { version: 1, state: 'done', at: Date.now(), reached: 99, total: 99 }
  await beginQuietly(control, mobile, {
    guide: { marks: { 'tour:home': mark, 'tour:book': mark, 'tour:reader': mark } },
  })
  const context = await world.newContext({ hasTouch: true })
  // The shell goes into the context before the page is made, and the same object then signs the
  // student in.
  const android = inApp ? await installShell(context) : null
  const page = await context.newPage()
  // An init script runs only in documents that load later, so it has to be added before the page
  // goes anywhere.
  if (sandbox) await page.addInitScript(changeSandbox, sandbox)
  await (android ? world.signInPhone(android, mobile) : world.signIn(page, mobile))
  // Only undefined keeps the server's own file. The route sits on the context and stays, so a
  // reload gets the same content again.
  if (html !== undefined)
    await context.route('**/bio-11-handout-2/file*', route => route.fulfill({ contentType: 'text/html', body: html }))
  await page.goto('/#/book/bio-11/read?r=bio-11-handout-2')
  await waitUntilOpen(page)
  return page
}

/**
 * Playwright sends this function to the browser as source text, so it may use its argument but
 * nothing else from this module. It replaces the value of each `sandbox` attribute set through
 * setAttribute and passes the others on unchanged.
 */
function changeSandbox(sandbox: string) {
  const { setAttribute } = Element.prototype
  Element.prototype.setAttribute = function (name, value) {
    setAttribute.call(this, name, name === 'sandbox' ? sandbox : value)
  }
}

async function waitUntilOpen(page: Page) {
  // The iframe comes first, because the two waits after it would also succeed on a page where
  // nothing has appeared yet.
  await page.locator('iframe').waitFor({ timeout: 30_000 })
  await page.locator('.study-splash').waitFor({ state: 'detached' })
  await page.getByText('در حال باز کردن…').waitFor({ state: 'detached' })
}

async function reopen(page: Page) {
  await page.reload()
  await waitUntilOpen(page)
}

async function select(page: Page, selector: string) {
  await inFrame(page)
    .locator(selector)
    .first()
    .evaluate(element => getSelection()!.selectAllChildren(element))
  // The selection is made in the frame but the toolbar belongs to the host page, so its appearance
  // shows that the agent has reported the selection.
  await page.getByRole('toolbar', { name: 'کارهای متن انتخاب‌شده' }).waitFor()
}

const storedMarks = (page: Page) => storedRecords(page, 'orvane-html-marks', 'marks')
/**
 * Gives undefined as long as no page has stored anything.
 */
const storedItems = async (page: Page) => (await storedRecords(page, 'velmor-html-storage', 'pages'))[0]

/** Reads the channel as any script of the page can. */
const channelOf = (frame: Frame) => frame.evaluate(() => /"channel":"(\w{32})"/.exec(document.scripts[0]!.text)![1]!)

test('a highlight and the text size outlive a reload, and a removed highlight stays away', async () => {
  const page = await openPage()
  const quote = await inFrame(page).locator('h1').textContent()
  await select(page, 'h1')
  await button(page, 'هایلایت سبز').tap()
  await button(page, 'بزرگ‌نمایی').tap()
  await expect.poll(() => storedMarks(page), patience).toMatchObject([{ color: 'emerald', anchor: { quote } }])

  await reopen(page)
  await expect.poll(() => marksOn(page).allTextContents(), patience).toEqual([quote])
  expect(await marksOn(page).evaluate(mark => getComputedStyle(mark).backgroundColor)).toBe('rgba(52, 211, 153, 0.4)')
  // One tap on the zoom button makes 1.1, and reading it after the reload shows that it was
  // stored.
  expect(await marksOn(page).evaluate(() => document.documentElement.style.zoom)).toBe('1.1')

  await marksOn(page).tap()
  await readFirst(page)
  await button(page, 'پاک کن').tap()
  await marksOn(page).waitFor({ state: 'detached' })
  // There is no poll here: once the mark has left the page, its record must be gone too.
  expect(await storedMarks(page)).toEqual([])
})

test('a mark that is too long or could not be stored says so, and a mark leaves a table in its shape', async () => {
  // The paragraph is 900 times five characters, so 4500, which has to be over the limit for one
  // mark. The table mixes cells with blank text between them and text in a drawing, where a mark
  // element would not belong.
  const page = await openPage(
    `<table><tr> <td>one</td> <td>two <svg><text y="20">drawn</text></svg></td> </tr></table><p>${'word '.repeat(900)}</p>`,
  )
  await select(page, 'p')
  await button(page, 'زیرخط').tap()
  await page.getByText('خیلی بلند است').waitFor()
  expect(await marksOn(page).count()).toBe(0)

  // From here on each put in the host page throws, as on a full disk. The replacement comes after
  // the first half of the test, so it affects only the table's mark.
  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('The disk is full.', 'QuotaExceededError')
    }
  })
  await select(page, 'table')
  await button(page, 'زیرخط').tap()
  await page.getByText('این نشانه ذخیره نشد').waitFor()
  // The mark stays in view although it wasn't stored. It covers the text of the two cells, but
  // neither the blanks between them nor the text in the SVG.
  expect(await marksOn(page).allTextContents()).toEqual(['one', 'two '])
})

test("a page's storage comes back, its own links scroll, and other links are only offered", async () => {
  const page =
    await openPage(`<a href="#end">down</a> <a href="https://example.org/a">out</a> <a href="mailto:a@b.c">mail</a>
    <div style="height: 3000px"></div><p id="end">end</p>`)
  // Written unescaped into an inline script, this value would end the script or change how the
  // rest is parsed.
  const value = '</script><!-- <script>'
  await (await frameOf(page)).evaluate(value => {
    localStorage.setItem('score', value)
    localStorage.setItem('huge', 'x'.repeat(200_001))
    sessionStorage.setItem('passing', '1')
  }, value)
  // Only `score` arrives: the value of 200,001 characters is left out, and sessionStorage isn't
  // kept.
  await expect.poll(() => storedItems(page), patience).toEqual({ score: value })
  await reopen(page)
  const frame = await frameOf(page)
  expect(await frame.evaluate(() => [localStorage.getItem('score'), sessionStorage.length])).toEqual([value, 0])

  await frame.getByText('out').tap()
  await button(page, 'باز کن در مرورگر').waitFor()
  await frame.getByText('mail').tap()
  await page.getByText('mailto:a@b.c').waitFor()
  // The mail address is shown as text, without the button that the web link got.
  expect(await button(page, 'باز کن در مرورگر').count()).toBe(0)

  await frame.getByText('down').tap()
  // The spacer is 3000 pixels high, so a position beyond 2000 can only come from the jump to the
  // end.
  await expect.poll(() => frame.evaluate(() => scrollY), patience).toBeGreaterThan(2000)
  // A single Back closes the handout, so the jump within the page must not need a Back of its own.
  await button(page, 'بازگشت').tap()
  await page.locator('iframe').waitFor({ state: 'detached' })
})

test('a crop shows what the student saw: scrolled, zoomed, with live values, canvases and shadow roots', async () => {
  // Each child of the row has its own way to be lost in a copy: pixels drawn on a canvas, a
  // checked state that no attribute shows, a slotted style in a shadow root, and a scroll
  // position. The page runs from right to left, so the canvas stands at the right and the box at
  // the left.
  const page = await openPage(`<html dir="rtl" style="font-size: 62.5%"><!-- a -- b --><style>
      :root[dir] { --checked: #00f } svg { padding: 20px }
      body { margin: 0; padding: 600px 0 } #row { display: flex } #row > * { width: 4rem; height: 4rem; margin: 0 }
      input { appearance: none } input:checked { background: var(--checked) } #box { overflow: hidden } #box p { height: 40px; margin: 0 }
    </style><div id="row" @click="x"><canvas></canvas><input type="checkbox"><x-card><b></b></x-card>
      <div id="box"><p></p><p style="background: #ff0"></p></div></div>
    <script>
      const pen = document.querySelector('canvas').getContext('2d'); pen.fillStyle = '#f00'; pen.fillRect(0, 0, 300, 150)
      document.querySelector('input').checked = true
      document.querySelector('x-card').attachShadow({ mode: 'open' }).innerHTML =
        '<style>::slotted(b) { display: block; height: 100%; background: #0f0 }</style><slot></slot>'
    </script>`)
  await button(page, 'بزرگ‌نمایی').tap()
  await button(page, 'بزرگ‌نمایی').tap()
  const row = inFrame(page).locator('#row')
  // The root's font size is 62.5% of 16, so 10 pixels, and 4rem are 40. Two taps zoom by 1.25,
  // which makes 50. Waiting for it keeps the coordinates below from being measured too early.
  await expect.poll(async () => (await row.boundingBox())!.height, patience).toBe(50)
  // Scrolled to its end, the box shows its second paragraph, the yellow one. A copy that forgets
  // the scroll position would show the empty first one.
  await inFrame(page)
    .locator('#box')
    .evaluate(box => box.scrollTo(0, box.scrollHeight))
  await row.evaluate(element => element.scrollIntoView({ block: 'center' }))
  // Has to be measured after the scrolling, as the box gives coordinates in the visible part of
  // the page.
  const { x, y } = (await inFrame(page).locator('#box').boundingBox())!

  await button(page, 'برش').tap()
  await (await fingersOn(page)).drag({ x, y }, { x: x + 198, y: y + 50 })
  const preview = page.getByRole('dialog').getByRole('img')
  const colours = await preview.evaluate(async (picture: HTMLImageElement) => {
    await picture.decode()
    const pen = new OffscreenCanvas(198, 50).getContext('2d')!
    pen.drawImage(picture, 0, 0, 198, 50)
    // Four children of 50 pixels give one sample each at 4, 54, 104 and 154, and 194 tests the far
    // end of the canvas. Row 46 lies in the last ten rows, which a row without zoom, 40 high,
    // wouldn't fill.
    return [4, 54, 104, 154, 194].map(x => pen.getImageData(x, 46, 1, 1).data.slice(0, 3).join())
  })
  // From left to right: the box, the card, the checked input and the canvas twice.
  expect(colours).toEqual(['255,255,0', '0,255,0', '0,0,255', '255,0,0', '255,0,0'])
})

test('a hostile page reaches neither the session nor the network, and its forged messages store nothing', async () => {
  // An image named "head" takes the place of document.head, and the base element redirects
  // relative addresses, so a script that relies on either goes astray here.
  const page = await openPage('<img name="head"><base href="https://example.org/"><p>text</p>')
  const frame = await frameOf(page)
  const reached = await frame.evaluate(async origin => {
    // An attempt counts as reached unless it throws or rejects. With `no-cors` even an unreadable
    // answer would count, and a blocked popup fails because open gives null, which has no
    // `closed`.
    const tries = {
      cookie: () => document.cookie,
      parent: () => parent.localStorage,
      database: () => indexedDB.open('orvane-study'),
      network: () => fetch(`${origin}/manifest.json`, { mode: 'no-cors' }),
      top: () => top!.location.replace('about:blank'),
      popup: () => open('about:blank')!.closed,
    }
    // The async wrapper turns an error thrown at once into a rejection, so the first blocked
    // attempt doesn't keep the others from being tried.
    const results = await Promise.allSettled(Object.values(tries).map(async attempt => attempt()))
    return Object.keys(tries).filter((_, index) => results[index]!.status === 'fulfilled')
  }, world.origin)
  expect(reached).toEqual([])

  const channel = await channelOf(frame)
  // The channel is right but the sender is the host's own window and not the frame, so `other`
  // must not turn up in the storage below.
  await page.evaluate(
    channel => postMessage({ source: 'velmor-html', channel, type: 'storage', changes: { other: 'window' } }),
    channel,
  )
  // These messages come from the right window with the right channel, so only their content can
  // give them away: a capture and marks that nobody asked for, and more keys than a page may
  // store.
  await frame.evaluate(channel => {
    const post = (message: object) => parent.postMessage({ source: 'velmor-html', channel, ...message }, '*')
    const anchor = { quote: 'text', prefix: '', suffix: '', start: 0 }
    post({ type: 'captured', dataUrl: 'data:image/png;base64,AAAA' })
    for (let count = 0; count < 2100; count++) {
      post({ type: 'marked', id: `forged${count}`, anchor })
      post({ type: 'storage', changes: { [`key${count}`]: 'x' } })
    }
    post({ type: 'link', href: 'javascript:alert(1)' })
  }, channel)
  // Messages arrive in the order in which they were sent. Once this last one shows, the host has
  // had all the others, and the checks for absence below mean something.
  await page.getByText('javascript:alert(1)').waitFor({ timeout: 30_000 })
  expect(await button(page, 'باز کن در مرورگر').count()).toBe(0)
  expect(await page.getByRole('dialog').count()).toBe(0)
  expect(await storedMarks(page)).toEqual([])
  // Of the 2100 keys sent, 2000 are kept.
  await expect.poll(async () => Object.keys((await storedItems(page)) ?? {}).length, patience).toBe(2000)
  expect(await storedItems(page)).not.toHaveProperty('other')
})

test('a hostile page can call nobody, also out of frames of its own and where nobody sees them', async () => {
  // The message goes out only if the constructor worked, because an error before it ends the
  // script.
  const call = `<iframe srcdoc="<script>new RTCPeerConnection(); parent.postMessage('called', '*')</script>"></iframe>`
  const hidden = `<div><template shadowrootmode="closed">${call}</template></div>`
  // The same frame enters by the parser, by document.write in one piece and letter by letter, as a
  // fragment, and in shadow roots that are attached or cloned. Inside the script's JSON `</` is
  // escaped, as the first closing script tag would otherwise end the outer script. Adding a
  // boolean to `calls` counts 1 or 0.
  const page = await openPage(`<script>calls = 0; onmessage = ({ data }) => (calls += data === 'called')</script>
    ${call} ${hidden} <script>
      const [call, hidden] = ${JSON.stringify([call, hidden]).replaceAll('</', '<\\/')}
      document.write(hidden)
      for (const letter of hidden) document.write(letter)
      document.write('<p id="ans')
      document.write(1, '"></p>')
      document.currentScript.after(document.createRange().createContextualFragment(call))
      const host = document.createElement('p')
      host.attachShadow({ mode: 'closed', clonable: true }).innerHTML = call
      document.body.append(host.cloneNode(true), host)
    </script>`)
  // That nothing comes can't be polled for, so the frames get a fixed time to report.
  await page.waitForTimeout(1000)
  // `ans1` exists only if the tag written in three pieces, `ans`, 1 and the rest, was put together
  // as the browser would do it.
  expect(await (await frameOf(page)).evaluate('[calls, typeof RTCPeerConnection, Boolean(ans1)]')).toEqual([
    0,
    'undefined',
    true,
  ])
})

test.each([
  ['does not tell', 'allow-scripts'],
  // Chromium tells a page of a submit if it may be sent, and Safari always does.
  ['tells', 'allow-scripts allow-forms'],
])('a page that the browser %s of a submit gets one for each tap and each Enter', async (_what, sandbox) => {
  const page = await openPage(
    `<form action="https://elsewhere.test/"><input required><button>check</button></form>
    <dialog open><form method="dialog"><button>close</button></form></dialog>
    <script>checks = 0; document.forms[0].onsubmit = event => (event.preventDefault(), checks++)</script>`,
    { sandbox },
  )
  const frame = await frameOf(page)
  const check = frame.getByRole('button', { name: 'check' })
  await frame.getByRole('button', { name: 'close' }).click()
  await frame.getByRole('dialog').waitFor({ state: 'hidden' })
  await check.click()
  // The required field is empty, so validation stops this tap before a submit event.
  expect(await frame.evaluate('checks')).toBe(0)
  await frame.getByRole('textbox').fill('12')
  await check.click()
  await frame.getByRole('textbox').press('Enter')
  // One tap and one Enter make 2 in both sandboxes. A submit told twice would count higher.
  expect(await frame.evaluate('checks')).toBe(2)
})

test('a page that navigates reaches no other site, and is put back with its marks', async () => {
  const page = await openPage('<p>text</p>')
  await select(page, 'p')
  await button(page, 'هایلایت زرد').tap()
  await marksOn(page).waitFor()
  // Kept from before the navigation, so that isDetached can show below that the iframe was
  // replaced.
  const frame = await frameOf(page)
  const reached: string[] = []
  // Any request to the site would be noted and answered here, so it never leaves the machine.
  await page.context().route('https://example.org/**', route => {
    reached.push(route.request().url())
    return route.fulfill({ body: 'outside' })
  })
  // The timer lets evaluate return first. Navigating directly could destroy the context in which
  // it is still running.
  await frame.evaluate(
    () =>
      void setTimeout(() => {
        // This removes the agent's listeners, so the host learns nothing before the request would go out.
        document.open()
        location.assign('https://example.org/?secret')
      }),
  )
  await page.getByText('برگردانده شد').waitFor()
  await marksOn(page).waitFor()
  expect(frame.isDetached()).toBe(true)
  expect(reached).toEqual([])
})

test.each([
  ['while it is parsed', `location.href = '/manifest.json'`],
  ['once it has loaded', `onload = () => setTimeout(() => location.replace('/manifest.json'))`],
])('a page that always leaves %s ends up shown without its scripts', async (_when, script) => {
  const page = await openPage(`<script>${script}</script><p>text</p>`)
  await page.getByText('خاموش شدند').waitFor()
  // Selecting still brings up the toolbar, so the agent works although the page's own scripts are
  // off.
  await select(page, 'p')
})

test("the page's scripts stay off where the Android bridge would reach them", async () => {
  // Both the script and the image's error handler would remove the body, so a paragraph that can
  // still be selected shows that neither ran.
  const page = await openPage(
    `<p>quiet</p><img src="x" onerror="document.body.remove()"><script>document.body.remove()</script>`,
    {
      inApp: true,
    },
  )
  await select(page, 'p')
  await page.getByText('خاموش‌اند').waitFor()
})

test('a page that cannot be fetched says so', async () => {
  // The second handout only serves to get a signed-in reader. The fifth one is then opened in the
  // same page and fails.
  const page = await openPage('<p>text</p>')
  await page.context().route('**/bio-11-handout-5/file*', route => route.fulfill({ status: 404 }))
  await page.goto('/#/book/bio-11/read?r=bio-11-handout-5')
  await page.getByRole('alert').getByText('این فایل باز نشد').waitFor({ timeout: 30_000 })
})

test('the agent finds text, and goes on working after the page has replaced its root', async () => {
  const page = await openPage('<p>Aa<b>aa</b> aa</p><textarea>aa</textarea>')
  const frame = await frameOf(page)
  const channel = await channelOf(frame)
  // Runs in the host page, so to the agent the message comes from its parent window with the right
  // channel, like a command of the reader.
  const send = (command: object) =>
    page
      .locator('iframe')
      .evaluate((element: HTMLIFrameElement, data) => element.contentWindow!.postMessage(data, '*'), {
        ...command,
        channel,
      })
  await send({ type: 'find', query: ' AA ' })
  // The blanks around the query and its case don't count, and the textarea is skipped, which
  // leaves three matches. One step back from the first, 0, goes round to the last, 2.
  await send({ type: 'find-step', dir: -1 })
  await frame.locator('.velmor-current[data-find-i="2"]').waitFor()
  expect(await frame.locator('[data-velmor-find]').allTextContents()).toEqual(['Aa', 'aa', 'aa'])
  await send({ type: 'find-clear' })
  await frame.locator('[data-velmor-find]').first().waitFor({ state: 'detached' })

  await select(page, 'b')
  await button(page, 'هایلایت آبی').tap()
  await marksOn(page).waitFor()
  await frame.evaluate(() => {
    const next = new DOMParser().parseFromString('<h1>New</h1><p>Aa<b>aa</b> aa</p>', 'text/html')
    // The new root has neither the mark nor any style of the agent. Both must come back, which the
    // pointer over the mark shows.
    document.documentElement.replaceWith(next.documentElement)
  })
  expect(await frame.locator('b mark').evaluate(mark => getComputedStyle(mark).cursor)).toBe('pointer')
})
