/*
 * Writes, draws, records and attaches in a book's notes on a touch screen, and checks that it is
 * all kept through reloads, a missing network, a full disk and a second window. openBook sets up
 * the account, makes a new context and opens a route of bio-10, in the Android shell if asked. The
 * tests then compare what the page shows with the `notes` and `assets` stores of the
 * `orvane-reader` database, read through storedNotes and storedAssets. Those are polled where a
 * save may still be under way.
 */
import { readFileSync } from 'node:fs'
import path from 'node:path'
import type { BrowserContextOptions, Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { installShell } from './android/shell'
import { beginQuietly } from './support/beginQuietly'
import { fingersOn } from './support/fingers'
import { readFirst } from './support/readFirst'
import { storedRecords } from './support/storedRecords'
import { openWorld, waitForWorker } from './support/world'

/**
 * The flags give Chromium a made-up microphone and grant access to it without a prompt, so
 * recordings work on a machine that has none.
 */
const world = await openWorld({ args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'] })
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 10_000 }
const slowStart = { timeout: 30_000 }

const photo = {
  name: 'board.webp',
  mimeType: 'image/webp',
  buffer: readFileSync(path.resolve(import.meta.dirname, '../server/library/files/bio-11-eye.webp')),
}

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const press = (page: Page, name: string | RegExp) => button(page, name).tap()
const noteText = (page: Page) => page.getByRole('textbox', { name: 'متن یادداشت' })

async function openBook(
  route: string,
  { inApp = false, ...options }: BrowserContextOptions & { inApp?: boolean } = {},
) {
  // The three tours count as done from the start, since these tests don't go through them.
  const mark = { version: 1, state: 'done', at: Date.now(), reached: 99, total: 99 }
  await beginQuietly(control, mobile, {
    guide: { marks: { 'tour:home': mark, 'tour:book': mark, 'tour:reader': mark } },
  })
  const context = await world.newContext({ hasTouch: true, ...options })
  const android = inApp ? await installShell(context) : null
  const page = await context.newPage()
  await (android ? world.signInPhone(android, mobile) : world.signIn(page, mobile))
  await page.goto(`/#/book/bio-10/${route}`)
  await page.locator('.study-splash').waitFor({ state: 'detached', ...slowStart })
  // Null unless `inApp` is set, whatever the type says.
  return { page, android: android! }
}

async function pick(page: Page, kind: string, file: typeof photo) {
  // The wait for the chooser has to begin before the tap, or the event could pass unnoticed.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(page, kind)])
  await chooser.setFiles(file)
}

async function closeNote(page: Page) {
  await press(page, 'بستن یادداشت')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
}

/** Moves a finger down and to the left from the middle of the element. */
async function swipeFrom(element: Locator) {
  // Hovering scrolls the element into view and waits until it stands still. A box that was
  // measured earlier could be out of date when the finger goes down.
  await element.hover()
  const { x, y, width, height } = (await element.boundingBox())!
  const from = { x: x + width / 2, y: y + height / 2 }
  await (await fingersOn(element.page())).drag(from, { x: from.x - 60, y: from.y + 60 })
}

const storedNotes = (page: Page) => storedRecords(page, 'orvane-reader', 'notes')
const storedAssets = (page: Page) => storedRecords(page, 'orvane-reader', 'assets')

/** Starts a write that never ends, like that of a long video. All later writes of notes have to wait behind it. */
const occupyDatabase = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<void>(resolve => {
        const opening = indexedDB.open('orvane-reader')
        opening.onsuccess = () => {
          const store = opening.result.transaction('notes', 'readwrite').objectStore('notes')
          // A transaction ends once it has no request left, so each count starts the next from its
          // own success handler. Being a readwrite one on `notes`, it makes later writes to that
          // store queue up.
          const goOn = () => {
            store.count().onsuccess = goOn
          }
          goOn()
          // Resolves while the loop goes on. The caller gets control back, and only the end of the
          // page ends the transaction.
          resolve()
        }
      }),
  )

test('a page note with a sketch, a recording, a picture and a file survives a reload without a network', {
  timeout: 120_000,
}, async () => {
  const { page } = await openBook('', { serviceWorkers: 'allow' })
  // This saves the book on the device, which a link straight to the reader doesn't.
  await press(page, /^شروع خواندن/)
  await page.locator('[data-page="1"]').waitFor(slowStart)
  await waitForWorker(page)
  await page.context().setOffline(true)

  await page.locator('[data-coach="reader.tool.note"]').tap()
  await page
    .locator('[data-note-placing]')
    .first()
    .tap({ position: { x: 200, y: 150 } })
  await press(page, 'دست‌نویس')
  await swipeFrom(page.getByRole('application'))
  // The outline of the stroke is kept, to be compared with the one that is drawn after the reload.
  const stroke = await page.getByRole('application').locator('path').getAttribute('d')
  await press(page, 'صدا')
  // The recording has to be past 0:00 before it is ended, or there might be no sound to keep.
  await page.getByRole('dialog').getByRole('timer').filter({ hasNotText: '۰:۰۰' }).waitFor()
  await press(page, 'پایان و افزودن')
  await button(page, 'پخش').waitFor()
  await pick(page, 'تصویر', photo)
  await page.getByRole('img', { name: 'تصویر یادداشت' }).waitFor()
  await pick(page, 'فایل', photo)
  await button(page, 'باز کردن board.webp').waitFor()
  // Attaching the file gives the focus back to the text. Without this wait, that could happen
  // while the title is being filled in.
  await noteText(page).and(page.locator(':focus')).waitFor()
  // The page goes away before the database can take this title.
  await occupyDatabase(page)
  await page.getByLabel('عنوان یادداشت').fill('یاخته')
  // The title is in its field, but the write that would store it is still queued. The name of the
  // pin after the reload shows whether it was kept all the same.
  expect(await page.getByLabel('عنوان یادداشت').inputValue()).toBe('یاخته')
  await page.reload()

  const pin = button(page, 'یادداشت ۱: یاخته')
  await pin.tap(slowStart)
  expect(await page.getByRole('application').locator('path').getAttribute('d')).toBe(stroke)
  await press(page, 'پخش')
  // `played` lists the stretches that were really played. It is empty until sound has run, so a
  // recording that can't be loaded fails here.
  await expect
    .poll(
      () =>
        page
          .getByRole('dialog')
          .locator('audio')
          .evaluate((sound: HTMLAudioElement) => sound.played.length),
      patience,
    )
    .toBe(1)
  const picture = page.getByRole('img', { name: 'تصویر یادداشت' })
  await picture.scrollIntoViewIfNeeded()
  // An image that could not be loaded is still an element on the page, but its natural width stays
  // 0.
  await expect
    .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth), patience)
    .toBeGreaterThan(0)

  // The attached photo opens in a reader of its own, as a file of one page.
  await press(page, 'باز کردن board.webp')
  await page.getByLabel('شمارهٔ صفحه، از ۱', { exact: true }).waitFor(slowStart)
  await page.goBack()

  // Scrolls the pin into view first, so that `before` isn't measured ahead of a scroll and the
  // difference comes from the drag alone.
  await pin.hover()
  const before = (await pin.boundingBox())!
  await swipeFrom(pin)
  // A precision of -1 allows a difference of less than 5 pixels. A pin that was at x 300 has to
  // end up between 235 and 245.
  await expect.poll(async () => (await pin.boundingBox())!.x, patience).toBeCloseTo(before.x - 60, -1)
  // The drag began on the pin, but it must not count as a tap that opens the note.
  expect(await page.getByRole('dialog').count()).toBe(0)

  await pin.tap()
  await press(page, 'حذف کل یادداشت')
  await readFirst(page)
  await press(page, 'حذف')
  // Both stores have to be empty: the recording, the picture and the file must go with the note
  // that held them.
  await expect.poll(() => Promise.all([storedNotes(page), storedAssets(page)]), patience).toEqual([[], []])
})

test('a tap puts the caret where it lands, undo stays inside its note, and an untouched note leaves nothing', async () => {
  const { page } = await openBook('mine/note')
  await noteText(page).tap()
  await page.keyboard.type('اول')
  await page.keyboard.press('Enter')
  await page.keyboard.type('دوم')
  await closeNote(page)

  await press(page, 'یادداشت تازه بنویس')
  await noteText(page).tap()
  // There is nothing to undo in the new note. If the history were shared, the text of the first
  // note would change or turn up here.
  await page.keyboard.press('Control+z')
  expect(await noteText(page).textContent()).toBe('')
  await closeNote(page)
  // Two notes were opened but one is stored, because the second was closed with nothing in it.
  await expect.poll(() => storedNotes(page), patience).toHaveLength(1)

  await press(page, /اول دوم/)
  await noteText(page).getByText('اول').tap()
  await page.keyboard.type('!')
  // The mark belongs after the first paragraph. At the end of the note, where typing stopped
  // before, the caret would have put it in the second.
  expect(await noteText(page).locator('p').allTextContents()).toEqual(['اول!', 'دوم'])
})

test('two windows on the same note go on from what the other has written', async () => {
  const { page } = await openBook('mine/note')
  await noteText(page).tap()
  await page.keyboard.type('one')
  // A page of the same context shares its storage and its sign-in, just as a second window of one
  // browser does.
  const other = await page.context().newPage()
  await other.goto('/#/book/bio-10/mine')
  await button(other, /^one/).tap(slowStart)
  await noteText(other).tap()
  await other.keyboard.type(' two')

  // The first window is not reloaded, so the words have to reach its open editor. Its next words
  // then have to follow them instead of writing over them.
  await noteText(page).getByText('one two').waitFor()
  await noteText(page).tap()
  await page.keyboard.type(' three')
  await noteText(other).getByText('one two three').waitFor()

  // A window that is closed in mid-sentence still hands its last word over.
  await page.keyboard.type(' four')
  await page.goto('about:blank')
  await noteText(other).getByText('one two three four').waitFor()
})

test('notes that a full phone does not let the app read are not called missing, and are there when it has room', async () => {
  const { page } = await openBook('mine')
  const write = async (title: string) => {
    await press(page, 'یادداشت تازه بنویس')
    await page.getByLabel('عنوان یادداشت').fill(title)
    await closeNote(page)
  }
  await write('one')
  await button(page, /^one/).waitFor()
  // Takes effect at the next load, which is why a reload follows. The note `one` was stored before
  // that, and so has to be found again later.
  await page.addInitScript(() => {
    const { open } = IDBFactory.prototype
    // Puts the browser's own `open` back without a reload. It hangs on window so that the test can
    // call it later, from outside this closure.
    const makeRoom = () => Object.assign(IDBFactory.prototype, { open })
    Object.assign(window, { makeRoom })
    IDBFactory.prototype.open = () => {
      throw new DOMException('Encountered full disk', 'QuotaExceededError')
    }
  })
  await page.reload()
  await page.getByText('یادداشت‌هات خوانده نشد').waitFor(slowStart)
  // A note can be written and listed even while the database can't be opened.
  await write('two')
  await button(page, /^two/).waitFor()

  await page.evaluate('makeRoom()')
  await press(page, 'دوباره')
  await button(page, /^one/).waitFor()
  await write('three')
  // `two` was written while the disk was full, so three stored notes mean that it was saved
  // afterwards.
  await expect.poll(async () => (await storedNotes(page)).length, patience).toBe(3)
})

test('a reload goes on with the note that was open, and Back keeps the recording that is under way', async () => {
  const { page } = await openBook('mine/note')
  await noteText(page).waitFor()
  await page.reload()
  await press(page, 'صدا')
  await page.getByRole('dialog').getByRole('timer').filter({ hasNotText: '۰:۰۰' }).waitFor()
  // Back is pressed while the recording runs. No button has ended it, so leaving the note has to
  // do that and store the result.
  await page.goBack()
  // On a busy machine the editor closes before it has the recording, which then has no empty line after it.
  const firstBlock = async () => ((await storedNotes(page)) as { doc?: { content: unknown[] } }[])[0]?.doc?.content[0]
  await expect.poll(firstBlock, patience).toMatchObject({ type: 'studyAudio' })
  await expect.poll(() => storedAssets(page), patience).toHaveLength(1)
})

test('a recording that is cut off by a reload is in its note, and one that runs in another window is left alone', async () => {
  const { page } = await openBook('mine/note')
  await press(page, 'صدا')
  // While a recording runs, its parts are stored as assets of their own, under ids that begin with
  // `recording.`.
  const slices = async () => (await storedAssets(page)).filter(({ id }) => String(id).startsWith('recording.')).length
  await expect.poll(slices, patience).toBeGreaterThan(0)

  // The other window opens the note, and closes it again while there is nothing in it.
  const other = await page.context().newPage()
  await other.goto('/#/book/bio-10/mine')
  await button(other, /^یادداشت خالی/).tap(slowStart)
  await noteText(other).waitFor()
  await closeNote(other)
  const before = await slices()
  // More parts have to arrive after the other window has closed the note; those counted before
  // could be from an earlier moment.
  await expect.poll(slices, patience).toBeGreaterThan(before + 1)
  // The note has no content yet but is still there, although an empty note is otherwise dropped on
  // closing. The recording would have nowhere to go without it.
  expect(await storedNotes(page)).toMatchObject([{ doc: null }])

  await page.reload()
  await button(page, 'پخش').waitFor(slowStart)
  // One asset is left: the parts have become a single recording and don't stay behind.
  await expect.poll(() => storedAssets(page), patience).toHaveLength(1)
  const [note] = (await storedNotes(page)) as { doc: { content: { attrs: { durationMs: number } }[] } }[]
  // Ties the length to the parts seen. With `before` at 3, at least 5 parts were stored, and the
  // recording has to last longer than 4000 ms. One that kept only its beginning would fail.
  expect(note!.doc.content[0]!.attrs.durationMs).toBeGreaterThan(1000 * (before + 1))
})

test('a finger drags a block by its grip to another place in the note', async () => {
  const { page } = await openBook('mine/note')
  await noteText(page).tap()
  await page.keyboard.type('first')
  await pick(page, 'فایل', photo)
  // A tap on the file's caption picks its block before the position of the grip is read.
  await page.getByLabel('این فایل چیه؟').tap()
  const grip = (await page.locator('[data-drag-handle]').boundingBox())!
  const line = (await noteText(page).getByText('first').boundingBox())!
  const x = grip.x + grip.width / 2
  // Lets go 4 pixels above the top of the first line, so that the file lands before that paragraph
  // and not after it.
  await (await fingersOn(page)).drag({ x, y: grip.y + grip.height / 2 }, { x: x + 100, y: line.y - 4 })
  // The lengths of arrays count too, so there have to be exactly three blocks: the file, the text,
  // and a last one that may be anything.
  await expect
    .poll(() => storedNotes(page), patience)
    .toMatchObject([{ doc: { content: [{ type: 'studyFile' }, { content: [{ text: 'first' }] }, {}] } }])
})

test('the tap that picks a sketch hits none of its tools, which don’t show before', async () => {
  const { page } = await openBook('mine/note')
  await press(page, 'دست‌نویس')
  const board = page.getByRole('application')
  await swipeFrom(board)
  // Measured while the sketch is still picked and shows its tools. The tap on the title then takes
  // the selection away, and only the position is left.
  const undo = (await button(page, 'واگرد آخرین خط').boundingBox())!
  await page.getByLabel('عنوان یادداشت').tap()
  // A bare tap on the coordinates. A tap through the button itself would wait for it to show,
  // which is just what must not be needed.
  await page.touchscreen.tap(undo.x + undo.width / 2, undo.y + undo.height / 2)
  await page.locator('[data-note-block][data-selected]').waitFor()
  // The stroke is still there, so the tap picked the sketch without also undoing its last line.
  expect(await board.locator('path').count()).toBe(1)
})

test('an attached web page leaves the browser as plain bytes, and the Android app through the share sheet', async () => {
  // The slash in the name would make a folder in a path, and has to become `a_b.html` when the
  // file is shared. The content is 8 × 200,000 = 1,600,000 bytes, which may be written in several
  // pieces.
  const webPage = { name: 'a/b.html', mimeType: 'text/html', buffer: Buffer.from('<p>x</p>'.repeat(200_000)) }
  const { page, android } = await openBook('mine/note', { inApp: true })
  await pick(page, 'فایل', webPage)
  const link = page.getByRole('link', { name: 'دریافت a/b.html' })
  // The type must not be text/html any more, since a browser could show that as a page instead of
  // saving it.
  expect(await link.evaluate(async (link: HTMLAnchorElement) => (await (await fetch(link.href)).blob()).type)).toBe(
    'application/octet-stream',
  )

  await link.tap()
  const optionsOf = (plugin: string) => android.calls.filter(call => call.plugin === plugin).map(call => call.options)
  await expect.poll(() => optionsOf('Share'), patience).toMatchObject([{ files: ['file:///cache/shared/a_b.html'] }])
  // Each piece is decoded by itself and the bytes are joined afterwards. Joined as text, base64
  // could have padding in the middle.
  const written = optionsOf('Filesystem').map(write => Buffer.from((write as { data: string }).data, 'base64'))
  expect(Buffer.concat(written).equals(webPage.buffer)).toBe(true)
})
