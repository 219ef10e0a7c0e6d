import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { findSampleBook } from '../server/library/sampleBooks'
import { questionsOf } from '../server/questions/questionBank'
import type { Quiz } from '../src/quiz/quizRecords'
import { beginQuietly } from './support/beginQuietly'
import { readFirst } from './support/readFirst'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const mobile = '09120000012'
const keys = new Map(questionsOf(findSampleBook('bio-11')!).map(question => [question.id, question]))

/** The one card that follows a round. There are three kinds of it. */
const cardOf = (page: Page) =>
  page.getByRole('region', { name: /^(آزمونک رایگان بعد از تمرکز|آزمونک بعد از تمرکز|سؤال استراحت)$/ })

const now = '2027-02-06T10:00:00+03:30'

/** The study tab opens on the plan. */
async function openTimer(page: Page) {
  await waitForApp(page)
  await page.locator('[data-coach="study.timer"]').click()
}

/** A round on the biology book that has just ended. The clock is in the test's hands. */
async function finishRound(quiz = {}) {
  await beginQuietly(control, mobile, { quiz })
  await control.setClock(now)
  // High enough for the whole page, so that no tap has to scroll first.
  const viewport = { width: 390, height: 1500 }
  const context = await world.newContext({ viewport, permissions: ['notifications'] })
  // A sheet that slides in slowly on a busy machine can't be tapped yet.
  context.setDefaultTimeout(30_000)
  await context.clock.install({ time: new Date(now) })
  const page = await context.newPage()
  await world.signIn(page, mobile)
  await page.goto('/#/study')
  await openTimer(page)
  await readFirst(page)
  await page.getByRole('button', { name: 'شروع', exact: true }).click()
  await page.getByRole('button', { name: 'یه کتاب دیگه' }).click()
  await page.getByRole('dialog', { name: 'مطالعه روی کتاب' }).getByRole('button', { name: 'زیست یازدهم' }).click()
  await page.getByRole('button', { name: 'توقف', exact: true }).waitFor()
  await expect.poll(() => control.readLog({ path: '/api/v1/study/focus-quiz/offer' })).toHaveLength(1)
  await control.advanceClock(1501)
  await context.clock.fastForward(1_501_000)
  return page
}

/** Taps the right answer of a question. */
async function answerRight(page: Page, { id, type }: Quiz['questions'][number]) {
  const { correctAnswer } = keys.get(id)!
  // Until the question shows, the first button is the one that closes the card.
  await cardOf(page).getByRole('heading', { level: 3 }).waitFor()
  await readFirst(page)
  const buttons = cardOf(page).getByRole('button')
  if ('value' in correctAnswer) await buttons.nth(correctAnswer.value ? 0 : 1).click()
  else if ('index' in correctAnswer) await buttons.nth(correctAnswer.index).click()
  else throw new Error(`A free quiz has no question of the kind ${type}`)
}

const afarinOfToday = (page: Page): Promise<{ balance: number; today: { rule: string; amount: number }[] }> =>
  page.evaluate(async () => (await fetch('/api/v1/afarin')).json())

test('a round on a book ends in its free quiz, and its rewards come once although an answer was lost', async () => {
  const page = await finishRound()
  const card = cardOf(page)
  await card.waitFor()
  await readFirst(page)
  const [started] = await Promise.all([
    page.waitForResponse('**/focus-quiz/start'),
    card.getByRole('button', { name: 'بزن بریم' }).click(),
  ])
  const { quiz } = (await started.json()) as { quiz: Quiz }
  const [first, second, third] = quiz.questions

  await control.addFault({ path: `/api/v1/study/focus-quiz/${quiz.id}/answers`, cut: 'after', times: 1 })
  await answerRight(page, first!)
  await card.getByText('جوابت ثبت نشد؛ اینترنت رو چک کن و دوباره بزن.').waitFor()
  await answerRight(page, first!)
  await card.getByText('آفرین، درست بود!').waitFor()

  await page.reload()
  await openTimer(page)
  await card.getByText('سؤال ۲ از ۳').waitFor()
  await answerRight(page, second!)
  await card.getByRole('button', { name: 'سؤال بعد' }).press('Enter')
  // The keyboard goes on with the new question, although the button that it pressed is gone.
  await expect.poll(() => card.locator(':focus').textContent()).toContain('سؤال ۳ از ۳')
  await answerRight(page, third!)
  await card.getByRole('button', { name: 'ببین چی شد' }).click()
  await card.getByText('همه رو درست زدی!').waitFor()

  const { balance, today } = await afarinOfToday(page)
  const earned = today.filter(({ rule }) => rule.startsWith('quiz'))
  expect(earned.map(({ amount }) => amount).sort()).toEqual([10, 2, 2, 2])
  const shown = () => page.evaluate(() => JSON.parse(localStorage.getItem('study-points:v2')!).state.balance)
  await expect.poll(shown).toBe(balance)

  await card.getByRole('button', { name: 'بستن' }).click()
  await card.waitFor({ state: 'detached' })
}, 120_000)

test('once the free quiz of the day is used up, the tutor asks one question in the break', async () => {
  const used = { id: 'used', questions: [], startedAt: Date.parse(now), finishedAt: null }
  const rounds = [{ kind: 'free', sessionId: 'earlier', askedAt: Date.parse(now), quizId: used.id }]
  const page = await finishRound({ quizzes: [used], rounds })
  const card = cardOf(page)
  const [written] = await Promise.all([
    // The clock has jumped past the end of the access, so the first answer may only ask for a new one.
    page.waitForResponse(answer => answer.url().endsWith('/break-question') && answer.ok()),
    card.getByRole('button', { name: 'بپرس' }).click(),
  ])
  const { quiz } = (await written.json()) as { quiz: Quiz }
  await answerRight(page, quiz.questions[0]!)
  await card.getByText('آفرین، درست بود!').waitFor()
  const { today } = await afarinOfToday(page)
  expect(today.filter(({ rule }) => rule === 'break_question')).toHaveLength(1)
  const calls = await control.readLog({ path: '/api/v1/zerivu/break-question' })
  expect(calls.filter(({ status }) => status === 200)).toHaveLength(1)
}, 120_000)
