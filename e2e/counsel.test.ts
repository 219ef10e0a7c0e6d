/*
 * Talks to the counsellor as a student does and follows the answers into the form, the plan, the
 * planner and the memory. Most tests go through openCounsel, and those that need the form through
 * fillForm, which hands back the send button without pressing it. That leaves room to slow down or
 * cut a request first, and then to leave, close or kill the page at the awkward moment. Results
 * are read from the chat log, the browser's stored tasks or a freshly loaded page.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { foldPersianDigits } from '@/core/format/foldDigits'
import type { ChatRequestBody } from '@/zerivu/chat/session/requestBody'
import { beginQuietly } from './support/beginQuietly'
import { readFirst } from './support/readFirst'
import { reload, sheetsHaveLeft } from './support/reload'
import { storedRecords } from './support/storedRecords'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld({ reducedMotion: 'reduce' })
const { control } = world
const mobile = '09120000012'
const patience = { timeout: 30_000 }
const weekPlan = 'برنامهٔ این هفته'

// Every test starts from the same account. The book on the shelf is the one that the reader opens
// and that plans can draw on.
beforeEach(() => beginQuietly(control, mobile, { economy: { free: 300, reserve: 0 }, library: { shelf: ['bio-11'] } }))

/** Opens the tutor in a conversation with the counsellor. */
async function openCounsel() {
  const page = await world.open('/', { mobile, permissions: ['notifications'] })
  page.setDefaultTimeout(patience.timeout)
  await waitForApp(page)
  await press(page, 'با مشاور حرف بزن')
  await page.getByRole('region', { name: 'مطالعهٔ این هفته' }).waitFor()
  return page
}

/**
 * Takes the last match, because a page behind a sheet, or an earlier message, can hold a button of
 * the same name.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click()
const field = (page: Page) => page.getByRole('textbox', { name: 'سؤالت' })
const region = (page: Page, name: string) => page.getByRole('region', { name, exact: true })

async function ask(page: Page, question: string) {
  await field(page).fill(question)
  await press(page, 'فرستادن')
}

/**
 * Gives one entry for each chat request, in the order of the log: the text of its last message.
 * Earlier messages in the same request are left out, and parts without text count as empty.
 */
const questions = async () =>
  (await control.readLog({ path: '/api/v1/chat' })).map(({ body }) => {
    const { messages } = body as ChatRequestBody
    return messages
      .at(-1)!
      .parts.map(part => ('text' in part ? part.text : ''))
      .join('')
  })

/**
 * Reads what the browser has stored, not what the planner shows. Sorting makes the list
 * independent of the order of storage, and doubles stay in it so that the tests can find them.
 */
const titlesInPlanner = async (page: Page) =>
  (await storedRecords(page, 'orvane-study', 'tasks')).map(({ title }) => String(title)).sort()

/** The page behind the sheet names the same goals. */
const chooseGoal = (page: Page) =>
  page
    .getByRole('dialog', { name: 'برای چی برنامه بچینیم؟' })
    .getByRole('button', { name: /^کنکور/ })
    .click()

/** Asks for a week's plan and fills in the form that comes first. */
async function fillForm(page: Page) {
  await press(page, weekPlan)
  await chooseGoal(page)
  const form = region(page, 'سؤال‌های قبل از برنامه')
  // The answers are tapped one after the other, as the second question may appear only after the
  // first is answered.
  for (const answer of ['آمادگی کنکور', 'حدود ۲ ساعت']) await form.getByRole('button', { name: answer }).click()
  // This is a locator, which looks for the button anew at each use. It therefore still works after
  // the conversation was left and opened again.
  return form.getByRole('button', { name: 'با همین‌ها برنامه‌ام رو بچین' })
}

const planRequest = 'جواب‌هام رو دادم؛ حالا با همین‌ها برنامه‌ام رو بچین.'
/**
 * Holds the saving of the answers for 2.5 seconds, once. In this gap the tests type, close the
 * tutor or change the conversation, so the fault must be set before the form is sent.
 */
const intake = { path: '/api/v1/me/memory/intake', delay: 2500, times: 1 }

test('after a talk with the counsellor, a question from a book is a lesson of its own', async () => {
  const first = await openCounsel()
  await ask(first, 'استرس دارم')
  await first.getByRole('button', { name: 'کپی جواب' }).waitFor()
  // A second page of the same context shares its storage, so the talk with the counsellor is known
  // there too.
  const page = await first.context().newPage()
  await page.goto('/#/book/bio-11/read?p=7')
  await waitForApp(page)
  await page.locator('[data-coach="reader.ask"]').click()
  // The phone kills the page before the question is sent.
  await field(page).fill('این صفحه رو ساده توضیح بده.')
  await page.reload()
  await waitForApp(page)
  // Nothing is typed after the reload. The question can be sent only if the draft has outlived the
  // page.
  await press(page, 'فرستادن')
  await page.getByRole('button', { name: 'کپی جواب' }).waitFor()
  const asked = (await control.readLog({ path: '/api/v1/chat' })).map(({ body }) => body as ChatRequestBody)
  // A lesson with one message carries nothing over from the counsellor. Had the talk been
  // continued, its earlier messages would be counted too.
  expect(asked.map(({ mode, messages }) => [mode, messages.length])).toEqual([
    ['counsel', 1],
    ['lesson', 1],
  ])
})

test('the form leads to a plan from the own books, and the plan to the planner', async () => {
  const page = await openCounsel()
  const send = await fillForm(page)
  await control.addFault(intake)
  await send.click()
  // The student goes on while the answers are being saved.
  await control.scriptAnswer({ pace: 150 })
  await ask(page, 'استرس دارم')
  await field(page).fill('بعداً می‌پرسم')

  const plan = region(page, weekPlan)
  const pour = plan.getByRole('button', { name: /^بریز تو برنامه/ })
  await pour.waitFor()
  // The first request is the one that asked for the week's plan and brought the form. After it the
  // student's own question goes out before the plan request, although the form was sent earlier.
  expect((await questions()).slice(1)).toEqual(['استرس دارم', planRequest])
  // The plan request is sent by the app itself and must not take the half-written question from
  // the field.
  expect(await field(page).inputValue()).toBe('بعداً می‌پرسم')

  await pour.click()
  await plan.getByRole('button', { name: 'ببین' }).click()
  await page.getByRole('article', { name: /^زیست/ }).first().waitFor()
})

test('a plan that was asked for is there when the tutor was closed meanwhile', async () => {
  const page = await openCounsel()
  const send = await fillForm(page)
  await control.addFault(intake)
  await send.click()
  await sheetsHaveLeft(page)
  await page.goBack()
  await page.getByRole('dialog', { name: 'dazo', exact: true }).waitFor({ state: 'hidden' })
  // The request has to go out although the tutor is closed, so it is looked for in the log and not
  // on the screen.
  await expect.poll(async () => (await questions()).at(-1), patience).toBe(planRequest)
})

test('a student who leaves the conversation meanwhile finds the form filled in', async () => {
  const page = await openCounsel()
  const send = await fillForm(page)
  await control.addFault(intake)
  await send.click()
  await press(page, 'گفتگوی جدید')
  // The answers have been saved when they have earned their afarin.
  await page
    .getByRole('button', { name: /^۲۱۰ آفرین/ })
    .first()
    .waitFor()
  // Only the request that brought the form was sent. The saved answers must not start a plan in a
  // conversation that the student has left.
  expect(await questions()).toHaveLength(1)
  await press(page, 'گفتگوهای من')
  await press(page, /^برنامهٔ این هفته‌ام/)
  await page.getByText('از حافظه').last().waitFor()
  // One mark for each of the two answers given in fillForm.
  expect(await page.getByText('از حافظه').count()).toBe(2)
  expect(await send.isEnabled()).toBe(true)
})

test('a plan is poured into the planner, the page is killed, and two more presses leave each task once', async () => {
  const hours = { dimension: 'habit.daily_hours', values: ['h6'], source: 'card' }
  const goal = { dimension: 'goal.focus', values: ['konkur'], source: 'card' }
  // With hours and goal already remembered, the plan follows the choice of the goal and no form
  // has to be filled in.
  await control.changeAccount(mobile, { memory: { traits: [hours, goal] } })
  const page = await openCounsel()
  await press(page, 'دو هفته')
  await chooseGoal(page)
  const pour = page.getByRole('button', { name: /^بریز تو برنامه/ })
  await pour.waitFor()
  // The button tells how many tasks it will pour. The digits are folded to Latin ones and all else
  // is dropped, so a label with ۱۴ gives 14.
  const count = Number(foldPersianDigits(await pour.innerText()).replace(/\D/g, ''))
  expect(count).toBeGreaterThan(10)

  const done = page.getByText('ریخته شد تو «برنامه»ت')
  // Taken before the pour, so that this copy doesn't know of it yet.
  const conversations = await page.evaluate(() => localStorage.getItem('study-ai-threads:v1')!)
  await pour.click()
  await done.waitFor()
  // Act as if the page had been killed when the tasks were stored, but not yet the conversation.
  await page.evaluate(before => localStorage.setItem('study-ai-threads:v1', before), conversations)
  // Going from one hash address to another would keep the running app and its memory. The blank
  // page forces a full start from storage.
  await page.goto('about:blank')

  await page.goto('/#/ai')
  await waitForApp(page)
  await pour.dblclick()
  await done.waitFor()
  const titles = await titlesInPlanner(page)
  // With 14 tasks, a repeated pour would give 28 titles here. The size of the set also rules out
  // that one task is doubled while another is missing.
  expect(titles).toHaveLength(count)
  expect(new Set(titles).size).toBe(count)
})

test('a plan that is made anew at once knows the tasks of the last one, also if they were not sent at first', async () => {
  const hours = { dimension: 'habit.daily_hours', values: ['h2'], source: 'card' }
  const goal = { dimension: 'goal.focus', values: ['konkur'], source: 'card' }
  await control.changeAccount(mobile, { memory: { traits: [hours, goal] } })
  const page = await openCounsel()
  const pour = page.getByRole('button', { name: /^بریز تو برنامه/ })
  const done = page.getByText('ریخته شد تو «برنامه»ت')
  await ask(page, 'برنامهٔ این هفته رو بچین')
  await pour.waitFor()
  // Must be set before the pour, whose tasks then don't reach the server at the first try. The new
  // plan has to know them all the same.
  await control.addFault({ path: '/api/v1/study/sync', cut: 'before', times: 1 })
  await pour.click()
  await done.waitFor()
  await press(page, 'از نو بچین، با برنامهٔ الانم')
  await pour.click()
  // The first plan keeps its own message, so only a second one shows that the new plan was poured
  // as well.
  await done.nth(1).waitFor()
  const titles = await titlesInPlanner(page)
  // No number is expected here, since the second plan may differ in length. What matters is that
  // no title occurs twice.
  expect(new Set(titles).size).toBe(titles.length)
})

test('the student sees what is remembered, corrects and forgets one thing, and then everything', async () => {
  const fact = (id: string, text: string) => ({ id, text, confidence: 0.9, times_used: 1 })
  // One trait was chosen by the student and one is guessed from a quote. Only the guess is put up
  // for confirmation.
  const traits = [
    { dimension: 'habit.daily_hours', values: ['h2'], source: 'card' },
    { dimension: 'subject.weak', values: ['physics'], source: 'guess', quote: 'فیزیک سخته' },
  ]
  const facts = [fact('a', 'سه‌شنبه‌ها کلاس زبان داری'), fact('b', 'شب‌ها بهتر می‌خونی')]
  await control.changeAccount(mobile, { memory: { traits, facts } })
  const page = await world.open('/#/profile', { mobile })
  page.setDefaultTimeout(patience.timeout)
  await waitForApp(page)
  await page.getByRole('button', { name: /^حافظهٔ dazo.*حدس دارم/ }).click()

  const weak = region(page, 'حدس‌هام؛ درسته؟')
  await weak.getByText('فیزیک', { exact: true }).waitFor()
  await weak.getByRole('button', { name: 'آره', exact: true }).click()
  // Once confirmed, the guess leaves its section. After the reload it has to stand among the
  // ordinary entries.
  await weak.waitFor({ state: 'detached' })

  await press(page, /^ساعت مطالعه/)
  const editor = page.getByRole('dialog', { name: 'ساعت مطالعه' })
  await editor.getByRole('button', { name: '۳ تا ۴ ساعت' }).click()
  await editor.getByRole('button', { name: 'همین باشه' }).click()
  await editor.waitFor({ state: 'hidden' })

  await press(page, 'پاک کردن: سه‌شنبه‌ها کلاس زبان داری')
  await readFirst(page)
  await press(page, 'پاکش کن')
  await page.getByText('سه‌شنبه‌ها').waitFor({ state: 'detached' })

  // What counts is what the server has.
  await reload(page)
  await waitForApp(page)
  await page.getByRole('button', { name: /^ساعت مطالعه.*۳ تا ۴ ساعت/ }).waitFor()
  await page.getByRole('button', { name: /^درس‌های سخت.*فیزیک/ }).waitFor()
  await page.getByText('شب‌ها بهتر می‌خونی').waitFor()
  // A count doesn't wait. The waits above make sure that the list has loaded, or zero would prove
  // nothing.
  expect(await page.getByText('سه‌شنبه‌ها').count()).toBe(0)

  // This name is also the beginning of the button that deletes a single fact, and press takes the
  // last match.
  await press(page, 'پاک کردن')
  await readFirst(page)
  await press(page, 'پاک کن')
  await page.getByText('پاک شد؛ از اول آشنا می‌شیم').waitFor()
  await reload(page)
  await waitForApp(page)
  await page.getByRole('button', { name: /^ساعت مطالعه.*بگو/ }).waitFor()
  expect(await page.getByText('شب‌ها بهتر می‌خونی').count()).toBe(0)
})
