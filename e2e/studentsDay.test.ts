/*
 * Plays one long story on a phone: sign-up, reading, tutor, focus round, quiz, duel, a look from a
 * second device, and a sign-out after which another student signs in. Each chapter needs what the
 * earlier ones made, so their order matters: the quiz needs the finished round, and the laptop
 * looks for the highlight, the task and the duel. Server and browsers run on clocks that the test
 * moves together, so a round of 25 minutes takes no real waiting. At the end the device storage is
 * searched for the first student's words, once before the sign-out and once after it.
 */
import type { BrowserContextOptions, Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { keepQuiet } from './support/beginQuietly'
import { fingersOn } from './support/fingers'
import { playTurn, rightAnswerIn } from './support/playDuel'
import { readFirst } from './support/readFirst'
import { desktop, openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const patience = { timeout: 30_000 }

const anahita = '09351112233'
const next = '09120000013'
const round = 25 * 60

const morning = Date.parse('2027-02-06T10:00:00+03:30')
/**
 * The instant at which the next device starts. It follows each leap, so the laptop, opened after a
 * leap of 1501 seconds, begins at 10:25:01 and not at ten.
 */
let now = morning

/** A browser that was never here. Its clock is in the test's hands. */
async function openDevice(options: BrowserContextOptions) {
  // The options come last, so a caller can override the defaults.
  const context = await world.newContext({ permissions: ['notifications'], reducedMotion: 'reduce', ...options })
  context.setDefaultTimeout(patience.timeout)
  // The clock is installed before the context has a page, so no script of the app sees the real
  // time first.
  await context.clock.install({ time: new Date(now) })
  return context.newPage()
}

/**
 * Moves all three notions of time by the same amount; the server takes seconds and the browser
 * milliseconds. The server goes first, so that when timers fire in the page, its requests do not
 * carry a time that the server has yet to reach. Only the given page's context moves, so any other
 * open device would fall behind.
 */
async function passSeconds(page: Page, seconds: number) {
  now += 1000 * seconds
  await control.advanceClock(seconds)
  await page.context().clock.fastForward(1000 * seconds)
}

/**
 * Several buttons may match a name, and Playwright refuses to act on more than one, hence the
 * first.
 */
const button = (place: Page | Locator, name: string | RegExp) => place.getByRole('button', { name }).first()
const tap = (place: Page | Locator, name: string | RegExp) => button(place, name).tap()
const tapTab = (page: Page, tab: string) => page.locator(`[data-coach="nav.${tab}"]`).tap()
const dialog = (page: Page, name: string | RegExp) => page.getByRole('dialog', { name })
const closes = (sheet: Locator) => sheet.waitFor({ state: 'detached' })
const marksOn = (page: Page) => page.locator('[data-page="7"] [data-marks] > [data-no-interaction]')

async function signIn(page: Page, mobile: string) {
  await waitForApp(page)
  await page.getByLabel('شمارهٔ موبایل').fill(mobile)
  await tap(page, 'ادامه')
  await page.getByLabel('کد شش رقمی').waitFor()
  // The code is read only once its field shows, when the request for it has gone through. The keys
  // go to whatever has the focus, so the field must have taken it by itself.
  await page.keyboard.type(await control.readCode(mobile))
}

async function signUp(page: Page) {
  await signIn(page, anahita)
  await page.getByLabel('اسمت چیه؟').fill('آناهیتا')
  await keepQuiet(control, anahita)
  await page.keyboard.press('Enter')
  // No field is named here: Enter has to have moved the focus on to the next one, or the family
  // name is lost.
  await page.keyboard.type('فرهمند')
  await page.keyboard.press('Enter')
  await tap(page, 'دختر')
  await tap(page, 'همینه، ادامه بدیم')
  for (const step of [/^متوسطه دوم/, /^نظری/, /^علوم تجربی/, /یازدهم/]) await tap(page, step)
  await tap(page, 'بریم سراغ کتاب‌هام')
  await readFirst(page)
  await tap(page, 'بعداً خودم انتخاب می‌کنم')
}

/** Answers the question on the card right. */
async function answerQuiz(card: Locator) {
  // The dot stands for the number of the question, so this fits each of the three. The card's text
  // is read after it, since before that there may be no question to look up.
  await card.getByText(/^سؤال . از ۳$/).waitFor()
  const right = rightAnswerIn(await card.innerText())
  await readFirst(card.page())
  await card.getByRole('button').filter({ hasText: right }).first().tap()
}

/** Selects a line of the third page with a finger. The page's text arrives a moment after its picture. */
async function selectLine(page: Page, height: number) {
  const fingers = await fingersOn(page)
  const { x, y, width, height: whole } = (await page.locator('[data-page="7"]').boundingBox())!
  const at = (share: number) => ({ x: x + share * width, y: y + height * whole })
  const menu = page.getByRole('button', { name: 'کپی متن' })
  await expect
    .poll(async () => {
      await fingers.drag(at(0.91), at(0.3))
      // A menu that stays away for two seconds counts as false, and the poll drags again. A drag
      // over a picture without its text selects nothing.
      return menu.waitFor({ timeout: 2000 }).then(
        () => true,
        () => false,
      )
    }, patience)
    .toBe(true)
}

/** Returns all that the app keeps on the device, as text. */
const readStorage = (page: Page) =>
  page.evaluate(async () => {
    // Turns the events of a database request into a promise, so that the steps below can be
    // awaited in turn.
    const finish = <Result>(request: IDBRequest<Result>) =>
      new Promise<Result>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result)
        request.onerror = () => reject(request.error)
      })
    // The spread makes plain objects of the two storages, which can then be written as text.
    // Cookies marked HttpOnly do not appear in document.cookie.
    const kept: unknown[] = [{ ...localStorage }, { ...sessionStorage }, document.cookie]
    for (const { name } of await indexedDB.databases()) {
      // Without a version, open takes the database as it is and starts no upgrade.
      const database = await finish(indexedDB.open(name!))
      for (const store of database.objectStoreNames) {
        kept.push(await finish(database.transaction(store).objectStore(store).getAll()))
      }
      // An open connection would block the app when it later wants to delete or upgrade this
      // database.
      database.close()
    }
    for (const name of await caches.keys()) {
      const requests = await (await caches.open(name)).keys()
      // Of a cached response only the address is kept, so words inside its body go unnoticed.
      kept.push(requests.map(({ url }) => url))
    }
    return JSON.stringify(kept)
  })

test('a student spends a first day with the app, goes on elsewhere, and leaves nothing behind', async () => {
  now = morning
  await control.reset()
  // The server starts at the same instant as the devices, which take theirs from now.
  await control.setClock(now)
  await control.setOccasion(null)
  await control.setDuelPace({ writing: [0, 0], opponent: [0, 0] })
  const phone = await openDevice({ hasTouch: true, isMobile: true, serviceWorkers: 'allow' })
  await phone.goto('/')
  await signUp(phone)

  // A book, and a page of it.
  await tap(phone, /کتاب‌های پایه‌ات منتظرتن/)
  await tap(phone, 'افزودن زیست‌شناسی یازدهم به قفسه')
  await tap(phone, 'دیدن زیست‌شناسی یازدهم')
  await tap(phone, 'باز کردن کتاب')
  await tap(phone, /^شروع خواندن/)
  const pageField = phone.getByRole('textbox', { name: 'شمارهٔ صفحه' })
  // The student asks for the page by its printed number, ۳, while the viewer counts the same page
  // as 7.
  await pageField.fill('۳')
  await pageField.press('Enter')
  // A canvas of width 0 has no picture yet, and a drag would start too early.
  await phone.locator('[data-page="7"] canvas:not([width="0"])').waitFor()
  await tap(phone, 'انتخاب')
  await selectLine(phone, 0.17)
  await tap(phone, 'هایلایت')
  await marksOn(phone).waitFor({ state: 'attached' })

  // What is unclear there, the tutor explains.
  await selectLine(phone, 0.3)
  await tap(phone, 'از dazo بپرس')
  const tutor = dialog(phone, /^dazo$/)
  await tap(tutor, 'فرستادن')
  await button(tutor, 'کپی جواب').waitFor()
  await tap(tutor, 'بستن dazo')
  await closes(tutor)

  // The rest of the book is planned, and studied among others, with music.
  await tap(phone, 'بازگشت به صفحهٔ کتاب')
  await tapTab(phone, 'study')
  await tap(phone, /^ادامهٔ زیست یازدهم/)
  const editor = dialog(phone, 'کار تازه')
  // The editor opens with the task filled in, so adding it is enough. The laptop later finds it
  // under the same title.
  await tap(editor, 'افزودن')
  await closes(editor)
  await tap(phone, 'شروع تمرکز روی این کار')
  await tap(phone, 'پخش موسیقی')
  await button(phone, 'توقف موسیقی').waitFor()
  await tap(phone, 'ورود به اتاق')
  await phone.getByText('سر تمرکزی؛').waitFor()
  // Her desk there is still bare, and the afarin of the first day is enough for a clock.
  await tap(phone, 'بخر')
  const studio = dialog(phone, 'آواتار و اتاق من')
  await tap(studio, /^ساعت دیواری/)
  await readFirst(phone)
  await tap(studio, 'بخر و ذخیره کن')
  // The footer goes once the purchase is saved. Closing the studio earlier could interrupt that.
  await closes(studio.locator('footer'))
  await tap(studio, 'بستن')
  await closes(studio)
  // One second more than the round of 1500, so that it is surely over and the break has begun.
  await passSeconds(phone, round + 1)
  await phone.getByRole('region', { name: 'میز تو' }).getByText('داری استراحت می‌کنی').waitFor()

  // The break brings a quiz on what was studied.
  await tap(phone, 'بازگشت به تایمر')
  // The tab that she left is in view again, and not its neighbour. A tap would scroll to it either way.
  await expect.poll(async () => (await phone.getByRole('timer').boundingBox())!.x, patience).toBeGreaterThan(0)
  const quiz = phone.getByRole('region', { name: 'آزمونک رایگان بعد از تمرکز' })
  await readFirst(phone)
  await tap(quiz, 'بزن بریم')
  // The button after the last question has another label, as it leads to the result.
  for (const onward of ['سؤال بعد', 'سؤال بعد', 'ببین چی شد']) {
    await answerQuiz(quiz)
    await tap(quiz, onward)
  }
  await quiz.getByText('همه رو درست زدی!').waitFor()

  // Then a duel about the same book.
  await tap(phone, 'ورود به اتاق')
  await tap(phone, 'دوئل‌ها')
  await tap(phone, 'دوئل با یه نفر تصادفی')
  await tap(dialog(phone, /^دوئل با/), /^زیست یازدهم/)
  await tap(phone, /^یه فصل تصادفی/)
  await tap(phone, /^بساز و شروع کن/)
  await tap(phone, 'شروع دور ۱')
  expect(await playTurn(phone, true)).toBe(3)
  await tap(phone, /^دور ۲ و ۳$/)
  expect(await playTurn(phone, true)).toBe(6)
  await phone.getByRole('heading', { name: 'بردی!' }).waitFor()

  // Another device knows all of it.
  const laptop = await openDevice({ viewport: desktop })
  await world.signIn(laptop, anahita)
  await laptop.goto('/')
  await waitForApp(laptop)
  await laptop.getByRole('heading', { name: 'سلام، آناهیتا' }).waitFor()
  await button(laptop, /^ادامه از صفحهٔ ۳/).click()
  await marksOn(laptop).waitFor({ state: 'attached' })
  await laptop.goto('/#/study/tasks')
  await laptop.getByRole('article', { name: 'ادامهٔ زیست یازدهم' }).getByText('۱ از ۲ دور').waitFor()
  await laptop.goto('/#/study/duels')
  await laptop.getByText('بردی!', { exact: true }).waitFor()
  await laptop.goto('/#/profile')
  await laptop.getByRole('region', { name: 'حساب من' }).locator('[data-widget="clock"]').waitFor()

  // Whoever gets the phone next finds nothing of hers.
  const hers = ['آناهیتا', 'فرهمند', anahita.slice(1), 'غشای نورون', 'ادامهٔ زیست']
  const found = async () => {
    const stored = await readStorage(phone)
    return hers.filter(words => stored.includes(words))
  }
  // All of her words must be found before the sign-out, or finding none afterwards would prove
  // nothing. The filter keeps their order, so the lists can be compared directly.
  expect(await found()).toEqual(hers)
  await phone.goto('/#/profile')
  await tap(phone, /^تنظیمات/)
  await tap(phone, /^خروج از حساب/)
  await readFirst(phone)
  await tap(phone, /^مطمئنی؟/)
  await phone.getByText('۱ گفت‌وگوت با dazo فقط روی همین دستگاهه').waitFor()
  await readFirst(phone)
  await tap(phone, /^با این حال خارج شو/)
  await signIn(phone, next)
  // The greeting shows that the next student's start is through, so the search also covers what
  // that start wrote.
  await phone.getByRole('heading', { name: /^سلام، / }).waitFor()
  expect(await found()).toEqual([])
}, 400_000)
