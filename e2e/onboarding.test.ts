/*
 * Drives the onboarding questions in a browser against a test server, from the name to the books
 * for the shelf. Each test opens a page of one shared world, either at the first question or,
 * through openStep, further on with a prepared draft in sessionStorage. It then finds its way by
 * headings and button names, and checks the server's side through the request log or through
 * answers fetched inside the page. A fault has to be set through control before the step that is
 * to meet it.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09351112233'

// The world is shared by all tests here, and some of them count logged requests or set faults, so
// what one test leaves behind would disturb the next.
beforeEach(() => control.reset())

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).click()
const title = (page: Page, name: string | RegExp) => page.getByRole('heading', { level: 1, name }).waitFor()
/**
 * Compares the path alone, so a query such as returnTo makes no difference.
 */
const isAt = (page: Page, step: string) => page.waitForURL(url => url.pathname === `/onboarding/${step}`)
const profilesSent = () => control.readLog({ path: '/api/v1/me/onboarding' })
/**
 * The request starts inside the page, so the relative address belongs to the app's origin and the
 * browser adds that page's cookies.
 */
const answerOf = (page: Page, path: string) =>
  page.evaluate(async path => {
    const answer = await fetch(`/api/v1/${path}`)
    return answer.json()
  }, path)

/** A new student who has answered so much already. */
async function openStep(step: string, answers: object = {}) {
  // sessionStorage belongs to an origin and a tab. A plain file of the same origin gives access to
  // it before the onboarding runs, and the later goto in the same tab finds the draft there.
  const page = await world.open('/manifest.json', { mobile, reducedMotion: 'reduce' })
  const draft = { firstName: 'رها', lastName: 'یوسفی', gender: 'girl', returnTo: '/', ...answers }
  await page.evaluate(state => sessionStorage.setItem('velmor-onboarding', JSON.stringify({ state })), draft)
  await page.goto(`/onboarding/${step}`)
  await waitForApp(page)
  return page
}

test('a seventh-grader is asked five questions, and ends where the way began with the chosen books', async () => {
  const page = await world.open('/onboarding/name?returnTo=%2Flegal%2Fterms', { mobile })
  await waitForApp(page)
  // The spaces must be gone from the profile that is compared below.
  await page.getByLabel('اسمت چیه؟').fill(' رها ')
  await page.keyboard.press('Enter')
  await page.keyboard.type('یوسفی')
  await page.keyboard.press('Enter')
  await title(page, 'رها، آواتارت رو انتخاب کن')
  await press(page, 'دختر')
  await press(page, 'همینه، ادامه بدیم')
  await press(page, /متوسطه اول/)
  await isAt(page, 'grade')

  await page.reload()
  await waitForApp(page)
  await press(page, /هفتم/)
  await press(page, 'بریم سراغ کتاب‌هام')
  await title(page, '۳ کتاب پایه‌ات آماده‌ست')
  // This press takes one of the three selected books out, which leaves the two that the next
  // button counts and the shelf must hold.
  await press(page, 'حال خوب، انتخاب شده')
  await press(page, '۲ کتاب بره توی کتابخونه‌ام')
  await page.waitForURL('/legal/terms')

  const [sent] = await profilesSent()
  expect(sent!.body).toEqual({
    first_name: 'رها',
    last_name: 'یوسفی',
    gender: 'girl',
    education: { stage: 'school', grade_id: 107, major_id: null },
  })
  await expect
    .poll(async () => (await answerOf(page, 'library/shelf')).book_refs.toSorted())
    .toEqual(['math-7', 'sci-7'])

  await page.goBack()
  expect(new URL(page.url()).pathname).toBe('/manifest.json')

  // Onboarding stays behind the student, also when the server can't say so.
  await page.route('**/api/**', route => route.abort())
  await page.goto('/onboarding/name')
  await page.waitForURL(url => url.pathname === '/')
})

test('a book that can’t be opened yet is on the list, but not called ready', async () => {
  const page = await openStep('review', { levelId: 3, branchId: 1, majorId: 302, gradeId: 112 })
  // Five books are selected and one of them is still to come, so the heading says 5 − 1 = 4 while
  // the button below says 5.
  await title(page, '۴ کتاب پایه‌ات آماده‌ست')
  await page.getByRole('button', { name: 'فیزیک دوازدهم، انتخاب شده' }).getByText('به‌زودی').waitFor()
  await page.getByRole('button', { name: '۵ کتاب بره توی کتابخونه‌ام' }).waitFor()
})

test('a lost answer at the end leads to one profile and one gift', async () => {
  const page = await openStep('review', { levelId: 3, branchId: 1, majorId: 302, gradeId: 111 })
  await control.addFault({ path: '/api/v1/me/onboarding', cut: 'after', times: 1 })
  const finish = page.getByRole('button', { name: /کتاب بره توی کتابخونه‌ام/ })
  await finish.click()
  await page.getByRole('alert').getByText('به سرور وصل نشدیم').waitFor()
  // The delay keeps the second request open while both clicks land. The lost request and this one
  // make the 2 below; a click that got through as well would make it 3.
  await control.addFault({ path: '/api/v1/me/onboarding', delay: 300, times: 1 })
  await finish.dblclick()
  await page.waitForURL('/#/home')
  expect(await profilesSent()).toHaveLength(2)
  expect((await answerOf(page, 'afarin')).balance).toBe(200)
  // What sends study data comes after the first screen.
  await expect
    .poll(async () => (await answerOf(page, 'study/bootstrap')).preferences.avatar, { timeout: 15_000 })
    .toMatchObject({ gender: 'girl', hair: 'long' })
  // The draft has gone by now, and takes nobody back.
  await page.waitForTimeout(1800)
  expect(new URL(page.url()).pathname).toBe('/')
})

test('who skips a question is led back to it, and a sole major is chosen without asking', async () => {
  const page = await openStep('review', { levelId: 3 })
  await isAt(page, 'track')
  const entries = await page.evaluate(() => history.length)
  await page.goto('/onboarding/grade')
  await isAt(page, 'track')
  // The goto itself adds one entry. The redirect has to replace that entry, as a pushed one would
  // make the difference 2.
  expect(await page.evaluate(() => history.length)).toBe(entries + 1)

  await press(page, /فنی و حرفه‌ای/)
  await press(page, /خدمات/)
  await press(page, /بهداشت و سلامت/)
  await title(page, 'آخریش: پایه‌ات؟')
  await page.getByRole('navigation').getByText('تربیت کودک').waitFor()
  await press(page, 'بازگشت')
  await press(page, /کشاورزی/)
  await title(page, 'رشته‌ات کدومه؟')
  await page.getByRole('navigation').getByText('متوسطه دوم').click()
  await press(page, /ابتدایی/)
  await title(page, 'آخریش: پایه‌ات؟')
})

test('without the list of schools the student is told so, and can ask for it again', async () => {
  // Two requests fail and then the fault is used up, so the list can arrive after the button is
  // pressed, with nothing cleared.
  await control.addFault({ path: '/api/v1/catalog/onboarding', status: 503, times: 2 })
  const page = await openStep('stage')
  await title(page, 'فهرست تحصیلی نرسید')
  await press(page, 'دوباره امتحان کن')
  await title(page, 'الان کدوم دوره‌ای؟')
})

test('books that could not be fetched are not taken for books that do not exist', async () => {
  // Without a count the fault stays until clearFaults, however often the page asks.
  await control.addFault({ path: '/api/v1/library/books', status: 503 })
  const page = await openStep('review', { levelId: 2, gradeId: 107 })
  await title(page, 'فهرست کتاب‌ها نرسید')
  await control.clearFaults()
  await press(page, 'دوباره امتحان کن')
  await title(page, '۳ کتاب پایه‌ات آماده‌ست')
})

test('another number begins with an empty form, and keeps the way back', async () => {
  // The draft says returnTo '/', the address says the terms. The address has to win, as the
  // sign-in address below shows.
  const page = await openStep('name?returnTo=%2Flegal%2Fterms')
  await press(page, 'با شمارهٔ دیگه بیا')
  await page.waitForURL('/auth/mobile?returnTo=%2Flegal%2Fterms')
  await waitForApp(page)
  await page.getByLabel('شمارهٔ موبایل').waitFor()
  expect(await page.evaluate(() => sessionStorage.getItem('velmor-onboarding'))).not.toContain('رها')
})
