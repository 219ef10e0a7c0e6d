/*
 * Walks a new student through the five lessons of the learning path in one long test, as each
 * lesson only counts after the ones before it. beginAnew sets the server's clock and account, and
 * the browser gets a clock of its own at the same moment, so the two have to be moved together.
 * openLesson checks how many lessons are done before it opens the next, and the end of the test
 * compares the rewards that the server has given.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { findSampleBook } from '../server/library/sampleBooks'
import { questionsOf } from '../server/questions/questionBank'
import { fingersOn } from './support/fingers'
import { readFirst } from './support/readFirst'
import { openWorld, phone, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const newcomer = '09120000020'
const now = '2027-02-06T10:00:00+03:30'
/**
 * The quiz takes its questions from this bank, so the test can look up the right answer by the
 * prompt on the screen.
 */
const questions = questionsOf(findSampleBook('sci-7')!)

/** A student whose shelf has one book, and who has been shown around only by halves. */
async function beginAnew() {
  await control.reset()
  await control.setClock(now)
  await control.setOccasion(null)
  // Questions that were asked before don't come again, so that the quiz has only those with four choices.
  const asked = questions.filter(({ type }) => type !== 'mcq').map(question => ({ ...question, graded: null }))
  // Finished at 1, so it is a quiz of the past that isn't still open.
  const quiz = {
    id: 'past',
    scopeLabel: '',
    rule: 'quiz_correct',
    retryOf: null,
    bonus: 0,
    startedAt: 0,
    finishedAt: 1,
  }
  await control.changeAccount(newcomer, {
    notices: { announcement: null },
    library: { shelf: ['sci-7'] },
    quiz: { quizzes: [{ ...quiz, questions: asked }] },
  })
}

const path = (page: Page) => page.getByRole('list', { name: 'با ولمور آشنا شو' })
/**
 * An id may stand on several elements, some of them hidden, and a tap needs the one in view.
 */
const target = (page: Page, id: string) => page.locator(`[data-coach="${id}"]`).filter({ visible: true }).first()
const tutor = (page: Page) => page.locator('section[aria-label="dazo"]')

/** Opens a lesson from the home screen, after so many that are done. */
async function openLesson(page: Page, done: number, title: string) {
  // Waiting for the exact count makes a lesson that wasn't credited fail here and not somewhere
  // later.
  await expect.poll(() => path(page).getByText('انجام شد').count(), { timeout: 10_000 }).toBe(done)
  // The name only has to start with the title, as more text may follow it. The title goes into the
  // pattern unescaped, so it must have no special characters.
  const lesson = path(page).getByRole('button', { name: new RegExp(`^${title}`) })
  await lesson.tap()
}

const send = (page: Page) => tutor(page).getByRole('button', { name: 'فرستادن', exact: true }).last().tap()

async function closeTutor(page: Page) {
  await tutor(page).getByRole('button', { name: 'بستن dazo' }).tap()
  await tutor(page).waitFor({ state: 'hidden' })
}

test('a new student does one lesson of the learning path after the other, and then it is gone', async () => {
  await beginAnew()
  const context = await world.newContext({
    viewport: phone,
    hasTouch: true,
    isMobile: true,
    permissions: ['notifications'],
  })
  context.setDefaultTimeout(30_000)
  // The clock has to be installed before the page loads, so that the app never sees the real time.
  await context.clock.install({ time: new Date(now) })
  const page = await context.newPage()
  await world.signIn(page, newcomer)
  await page.goto('/#/home')
  await waitForApp(page)

  await openLesson(page, 0, 'یه راهنما ببین')
  const hub = page.getByRole('dialog', { name: 'راهنمای ولمور' })
  await hub.getByRole('button', { name: 'کتاب‌های بیشتر، و جایی که کتاب‌های تازه میان' }).tap()
  const card = page.locator('[data-coach-layer]').getByRole('dialog')
  await card.waitFor()
  await target(page, 'library.tab.explore').tap()
  await card.getByRole('button', { name: 'فهمیدم' }).tap()
  await target(page, 'nav.home').tap()

  await openLesson(page, 1, 'از dazo بپرس')
  await readFirst(page)
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /علوم هفتم/ })
    .tap()
  await send(page)
  await tutor(page).getByRole('button', { name: 'کپی جواب' }).waitFor()
  await closeTutor(page)

  await openLesson(page, 2, 'از کتاب برش بزن و بپرس')
  await page.getByText('«برش» رو از نوار پایین بزن.').waitFor()
  await target(page, 'reader.tool.snapshot').tap()
  // The drag uses shares of the page's size. On a page of 400 by 600 at the origin it goes from
  // 80, 180 to 320, 300.
  const { x, y, width, height } = (await target(page, 'reader.page').boundingBox())!
  const fingers = await fingersOn(page)
  await fingers.drag({ x: x + 0.2 * width, y: y + 0.3 * height }, { x: x + 0.8 * width, y: y + 0.5 * height })
  await target(page, 'reader.capture.ask').tap()
  await closeTutor(page)
  // A Back that comes sooner would still be meant for the tutor.
  await page.waitForTimeout(600)
  await page.goBack()
  await target(page, 'nav.home').tap()

  await openLesson(page, 3, 'ازت آزمونک بگیره')
  await send(page)
  // The wait for the response starts together with the tap, as a quick answer could otherwise be
  // missed.
  const [made] = await Promise.all([
    page.waitForResponse('**/api/v1/chat'),
    tutor(page).getByRole('button', { name: /^بساز/ }).tap(),
  ])
  expect(made.ok()).toBe(true)
  const quiz = tutor(page).getByRole('region', { name: 'آزمونک' }).last()
  const asked = await quiz.innerText()
  const question = questions.find(({ prompt }) => asked.includes(prompt))!
  // Only a question with choices has an index to tap, and the check also narrows the type for the
  // line below.
  if (question.type !== 'mcq') throw new Error(`The quiz asks a question of the kind ${question.type}`)
  await readFirst(page)
  // Relies on the choices being the first buttons of the quiz, in the order of the bank.
  await quiz.getByRole('button').nth(question.correctAnswer.index).tap()
  await quiz.getByRole('button', { name: 'سؤال بعدی' }).waitFor()
  await closeTutor(page)

  await openLesson(page, 4, 'یه دور تمرکز')
  await target(page, 'study.timer').tap()
  await page.getByRole('button', { name: 'توقف', exact: true }).waitFor()
  // A round of 25 minutes is 1500 seconds, and one more puts its end behind us. The server's clock
  // counts in seconds and the browser's in milliseconds, and both have to move by the same time.
  await control.advanceClock(1501)
  await context.clock.fastForward(1_501_000)
  await page.getByText('برای شروع آماده‌ای؟').first().waitFor()
  await target(page, 'nav.home').tap()
  await path(page).waitFor({ state: 'detached' })

  // The round's reward comes once the server has heard of it.
  const readRules = async () => {
    // Fetched from within the page, so that the request carries the student's session.
    const { today } = await page.evaluate(async () => (await fetch('/api/v1/afarin')).json())
    return today.map(({ rule }: { rule: string }) => rule)
  }
  // Other rules may be there too, and the order doesn't matter.
  await expect
    .poll(readRules, { timeout: 10_000 })
    .toEqual(expect.arrayContaining(['guide', 'quiz_correct', 'focus_full']))
}, 180_000)
