/*
 * Drives the tutor's chat in a browser and works the cards that an answer can bring: quizzes of
 * seven kinds of questions, problems with a math keyboard, passages told in pieces, and cards that
 * can't be shown. Except for the passage test, a test first scripts the answer as stream chunks
 * through `control`, then opens the chat, asks a question and uses the card by its Persian labels.
 * A quiz goes both into the student's state and into the answer, so that the server knows the
 * questions which the card shows. The tests share one world and one student, so each begins by
 * setting that student up again.
 */
import type { BrowserContextOptions, Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { catalog } from '../server/library/catalog'
import { findSampleBook } from '../server/library/sampleBooks'
import type { QuestionType } from '../server/questions/question'
import { type BankQuestion, questionsOf } from '../server/questions/questionBank'
import { quizOf } from '../server/quiz/quizzes'
import type { KeptQuiz } from '../server/quiz/state'
import { beginQuietly } from './support/beginQuietly'
import { readFirst } from './support/readFirst'
import { openWorld, waitForApp, waitForWorker } from './support/world'

const world = await openWorld({ reducedMotion: 'reduce' })
const { control } = world
const mobile = '09120000012'
/**
 * The student's state names the book by id and the sample questions are found by slug, so both
 * start from 'phys-11'. If the catalog lacks it, this line throws while the tests are being
 * loaded.
 */
const physics = catalog.find(({ slug }) => slug === 'phys-11')!.id
const questions = questionsOf(findSampleBook('phys-11')!)
/**
 * Keeps the order of the bank, so `ofKind(kind)[0]` is the same question at each call.
 */
const ofKind = (kind: QuestionType) => questions.filter(({ type }) => type === kind)

/**
 * Any name may follow `data-`, also one that the app doesn't know, and `data` is unknown so that a
 * test can send content of the wrong shape.
 */
type Part = { type: `data-${string}`; data: unknown }

/** Says what the tutor's next answer brings. */
async function prepareAnswer(parts: Part[], text: string, state = {}) {
  // `state` comes last and replaces whole entries: `{ quiz: … }` is added beside the defaults, but
  // an `economy` given here would push out both `free` and `reserve`.
  await beginQuietly(control, mobile, { zerivu: { book_id: physics }, economy: { free: 60, reserve: 0 }, ...state })
  const written = { type: 'text-delta', id: 'text', delta: text }
  const frame = [{ type: 'text-start', id: 'text' }, written, { type: 'text-end', id: 'text' }]
  // The parts go ahead of the text, so a link such as `[](#card-1)` in the text points to a card
  // that has already come.
  const chunks = [{ type: 'start', messageId: 'answer' }, ...parts, ...frame, { type: 'finish' }]
  await control.scriptAnswer({ chunks })
}

async function ask(page: Page, question = 'از فیزیک بپرس') {
  // Stays in force on this page after the question is sent, so later waits without a timeout of
  // their own also get 45 seconds.
  page.setDefaultTimeout(45_000)
  await waitForApp(page)
  await page.getByRole('textbox', { name: 'سؤالت' }).fill(question)
  await page.getByRole('button', { name: 'فرستادن', exact: true }).last().click()
}

/**
 * The script has to be in place before the question is sent, so the page opens second.
 */
async function openAnswer(...answer: Parameters<typeof prepareAnswer>) {
  await prepareAnswer(...answer)
  return askForAnswer()
}

/**
 * `options` come last, so a test can override what is set here, or allow service workers as the
 * offline test does.
 */
async function askForAnswer(options: BrowserContextOptions = {}) {
  const page = await world.open('/#/ai', { mobile, permissions: ['notifications'], ...options })
  await ask(page)
  return page
}

/** A quiz as the server keeps it, without any answer yet. */
const keepOpen = (asked: BankQuestion[]): KeptQuiz => ({
  ...{ id: 'asked', scopeLabel: 'فیزیک یازدهم', rule: 'quiz_correct', retryOf: null, bonus: 0 },
  ...{ startedAt: Date.now(), finishedAt: null, questions: asked.map(question => ({ ...question, graded: null })) },
})

/** Moves the rows with the keyboard until they stand in the right order. */
async function orderRows(card: Locator, items: string[], order: number[]) {
  // Mirrors the card: `rows[at]` is the original index of the item that now stands at place `at`.
  // With three items and the order [2, 0, 1], item 2 goes up twice, [0, 2, 1] and then [2, 0, 1],
  // and the other two already stand right.
  const rows = [...items.keys()]
  for (const [place, item] of order.entries()) {
    // The places above `place` are final by now, so an item never has to move down.
    for (let at = rows.indexOf(item); at > place; at--) {
      await card.getByRole('button', { name: `«${items[item]}»` }).press('ArrowUp')
      // The inner splice runs first and takes the row out, and the outer one puts it back one
      // place higher.
      rows.splice(at - 1, 0, ...rows.splice(at, 1))
      // The next key press must meet the list as it stands after this one, so the row has to show
      // up in its new place first.
      await card
        .getByRole('listitem')
        .nth(at - 1)
        .getByText(items[item]!)
        .waitFor()
    }
  }
}

/**
 * For the first two kinds the tap on a choice is already the answer, so they return early. The
 * others only fill the card in and go on to the submit button at the end.
 */
async function answerRight(card: Locator, question: BankQuestion) {
  const press = (name: string) => card.getByRole('button', { name, exact: true }).click()
  switch (question.type) {
    case 'mcq':
      // Counts on the choices being the card's first buttons, in the order of the question.
      return card.getByRole('button').nth(question.correctAnswer.index).click()
    case 'true_false':
      return press(question.correctAnswer.value ? 'درست' : 'غلط')
    case 'fill_blank':
      for (const word of question.correctAnswer.blanks) await press(word)
      break
    case 'matching':
      // A pair holds two positions: [0, 2] joins the first term on the left with the third partner
      // on the right.
      for (const [term, partner] of question.correctAnswer.pairs) {
        await press(question.payload.left[term]!)
        await press(question.payload.right[partner]!)
      }
      break
    case 'ordering':
      await orderRows(card, question.payload.items, question.correctAnswer.order)
      break
    case 'essay':
      await card.getByRole('textbox', { name: 'جوابت' }).fill(question.correctAnswer.rubric.join('. '))
      break
    case 'problem':
      await card.getByRole('radio', { name: 'متن' }).click()
      await card.getByRole('textbox', { name: 'جواب مسئله' }).fill(question.correctAnswer.answer)
  }
  // The button of a paid answer also tells its price.
  await card.getByRole('button', { name: 'ثبت جواب' }).click()
}

test('a quiz takes all kinds of answers, goes on after a reload, and brings its wrong questions again', async () => {
  const kinds = ['mcq', 'true_false', 'fill_blank', 'matching', 'ordering', 'essay', 'problem'] as const
  const asked = kinds.map(kind => ofKind(kind)[0]!)
  const quiz = keepOpen(asked)
  const part: Part = { type: 'data-quiz', data: quizOf(quiz) }
  const page = await openAnswer([part], 'این هم ۷ سؤال.', { quiz: { quizzes: [quiz] } })
  const card = page.getByRole('region', { name: 'آزمونک' }).last()
  // The `asked` in the path is the id that `keepOpen` gives a quiz.
  const answers = '/api/v1/zerivu/quizzes/asked/answers'

  // Hits only the first answer. The card then says that it wasn't kept, and the loop gives the
  // same answer again. The count of six at the end shows that the repeat adds nothing.
  await control.addFault({ path: answers, cut: 'after', times: 1 })
  for (const [index, question] of asked.entries()) {
    await card.getByText(`سؤال ${(index + 1).toLocaleString('fa')} از ۷`).waitFor()
    await readFirst(page)
    if (question.type === 'true_false') {
      // Wrong on purpose: this makes six right answers out of seven and leaves `asked[1]` for the
      // round of wrong questions.
      await card.getByRole('button', { name: question.correctAnswer.value ? 'غلط' : 'درست', exact: true }).click()
    } else await answerRight(card, question)
    if (index === 0) {
      await card.getByText('جوابت ثبت نشد').waitFor()
      await answerRight(card, question)
    }
    const next = card.getByRole('button', { name: index < 6 ? 'سؤال بعدی' : 'کارنامه' })
    // The reload below depends on this wait too, since leaving earlier could break off an answer
    // that is still on its way.
    await expect.poll(() => next.isEnabled(), { timeout: 30_000 }).toBe(true)
    // After the third answer the page is reloaded instead of going on by the button. The next turn
    // of the loop then expects question 4, so the quiz has to open at the first one without an
    // answer.
    if (index === 2) {
      await page.reload()
      await waitForApp(page)
    } else {
      await readFirst(page)
      await next.click()
    }
  }
  await card.getByText('۶ درست').waitFor()
  const { today } = await page.evaluate(async () => (await fetch('/api/v1/afarin')).json())
  // Six answers were right, but five entries are expected under this rule, so the two figures must
  // not be derived from each other.
  expect(today.filter(({ rule }: { rule: string }) => rule === 'quiz_correct')).toHaveLength(5)

  await card.getByRole('button', { name: 'فقط غلط‌ها' }).click()
  await card.getByText('سؤال ۱ از ۱').waitFor()
  await readFirst(page)
  await answerRight(card, asked[1]!)
  await card.getByRole('button', { name: 'کارنامه' }).waitFor()
  await readFirst(page)
  await card.getByRole('button', { name: 'کارنامه' }).click()
  await card.getByText('۱ درست').waitFor()
  // `count()` doesn't wait, so it may only be asked once the result is on the card.
  expect(await card.getByRole('button', { name: 'فقط غلط‌ها' }).count()).toBe(0)
}, 180_000)

test.each<[string, Part[], string]>([
  ['a quiz that can’t be read', [{ type: 'data-quiz', data: { id: 'quiz' } }], 'این هم آزمونک.'],
  ['a card that only newer versions know', [{ type: 'data-hologram', data: {} }], ''],
  ['a solution without steps', [{ type: 'data-cards', data: { items: [{ id: 'card-1' }] } }], '[](#card-1)'],
])('a paid answer with %s says that something is missing', async (_name, parts, text) => {
  // The cost part is what makes this a paid answer, here for 10.
  const page = await openAnswer([...parts, { type: 'data-cost', data: { charged: 10 } }], text)
  await page.getByText('کارت این جواب توی این نسخهٔ برنامه باز نمی‌شه.').waitFor()
})

test('what a quiz asks of the tutor waits for the running answer, and is asked once', async () => {
  const quiz = keepOpen([ofKind('mcq')[0]!])
  const part: Part = { type: 'data-quiz', data: quizOf(quiz) }
  const page = await openAnswer([part], 'این هم یک سؤال.', { quiz: { quizzes: [quiz] } })
  const explain = page.getByRole('button', { name: 'توضیح بیشتر' })
  await explain.waitFor()
  expect(await page.getByText('باز نمی‌شه').isVisible()).toBe(false)
  // Holds the second answer back for ten seconds, so that the double click falls while it is still
  // running.
  await control.addFault({ path: '/api/v1/chat', delay: 10_000, times: 1 })
  await ask(page, 'قانون اهم چیه؟')
  await explain.dblclick()
  await page.getByText('بعد از این جواب می‌ره').waitFor()
  // Three answers that can be copied: the one with the quiz, the one about the law, and the
  // explanation. The log is read only after that, and a second request from the double click would
  // make it four.
  await expect.poll(() => page.getByRole('button', { name: 'کپی جواب' }).count(), { timeout: 60_000 }).toBe(3)
  expect(await control.readLog({ path: '/api/v1/chat' })).toHaveLength(3)
}, 180_000)

/** Types on the page's own keyboard for formulas. */
async function typeFormula(page: Page, keys: string[]) {
  // The last key hands the formula in, so each call is a full attempt. A math field must have been
  // clicked before, because the keys belong to the page and not to a card.
  for (const key of [...keys, 'بررسی'])
    await page.locator('.ML__keyboard').getByText(key, { exact: true }).first().click()
}

test('a problem of the physics book is solved with the math keyboard, also offline', async () => {
  const items = ofKind('problem').map(({ prompt, correctAnswer }, index) => {
    if (!('solution' in correctAnswer)) throw new Error('A problem has a solution')
    const { answer, solution: steps } = correctAnswer
    return { id: `card-${index + 1}`, kind: 'problem', question: prompt, answer, steps, hints: [], traps: [] }
  })
  const [force, energy] = items
  // The keys typed below fit exactly these two answers, so a change in the sample book shows here
  // first.
  expect([force!.answer, energy!.answer]).toEqual(['$10.8\\,\\mathrm{N}$', '$1\\,\\mathrm{J}$'])
  const part: Part = { type: 'data-cards', data: { items: [force, energy] } }
  await prepareAnswer([part], 'با تو:\n\n[](#card-1)\n\n[](#card-2)')
  const page = await askForAnswer({ serviceWorkers: 'allow' })
  const cards = page.locator('[data-kind="problem"]')
  await cards.first().locator('math-field').click()
  await typeFormula(page, ['۱', '۰', '.', '۸', 'N'])
  await cards.first().getByText('حلش کردی!').waitFor()

  // The reload without a network is served by the worker, so it has to be ready before the
  // connection goes.
  await waitForWorker(page)
  await page.context().setOffline(true)
  await page.reload()
  await waitForApp(page)
  await cards.first().getByText('حلش کردی!').waitFor()
  await page.getByText('یه لحظه…').waitFor({ state: 'detached' })
  await cards.last().locator('math-field').click()
  await typeFormula(page, ['۲'])
  await cards.last().getByText('نه دقیقاً.').waitFor()
  // The refused answer is still there, and typing replaces it.
  await typeFormula(page, ['۱'])
  await cards.last().getByText('حلش کردی!').waitFor()
}, 180_000)

test('a passage is explained piece by piece, and its long labels fit a narrow phone', async () => {
  await beginQuietly(control, mobile, { zerivu: { book_id: physics }, economy: { free: 60, reserve: 0 } })
  const viewport = { width: 360, height: 640 }
  const page = await world.open('/#/ai', { mobile, permissions: ['notifications'], viewport })
  await ask(page, 'میدان الکتریکی رو خط به خط بگو')
  const next = page.getByRole('button', { name: /^ادامه: / })
  await next.waitFor()
  // The pixels by which the row's content is wider than the row itself; 0 means that the labels
  // fit at a width of 360.
  const overflow = await page
    .locator('[data-message-row]')
    .last()
    .evaluate(row => row.scrollWidth - row.clientWidth)
  expect(overflow).toBe(0)
  await next.click()
  await page.getByText(/تکهٔ ۲ از/).waitFor()
}, 180_000)

test('on Android an answer is written in sight, and Back hides the math keyboard before the tutor', async () => {
  const quiz = keepOpen([ofKind('essay')[0]!, ofKind('problem')[0]!])
  await prepareAnswer([{ type: 'data-quiz', data: quizOf(quiz) }], 'این هم ۲ سؤال.', { quiz: { quizzes: [quiz] } })
  const { shell, page } = await world.openPhone(mobile, {
    viewport: { width: 360, height: 640 },
    hasTouch: true,
    isMobile: true,
  })
  await page.goto('/#/ai')
  await ask(page)

  const essay = page.getByRole('textbox', { name: 'جوابت' })
  // At the lower edge, where the rising composer would push it past the upper one.
  await essay.evaluate(field => field.scrollIntoView({ block: 'end' }))
  await essay.click()
  // Plays the system keyboard, which takes 280 of the screen's 640 pixels. The same call with 0
  // puts it away.
  await page.evaluate(px => window.__setKeyboardInset!(px, true), 280)
  // Looks up what is on top at a point just inside the field's lower left corner. It is something
  // else when the composer covers the field, and null when the point lies outside the screen, so
  // both count as out of sight.
  const isInSight = () =>
    essay.evaluate(field => {
      const { left, bottom } = field.getBoundingClientRect()
      return document.elementFromPoint(left + 20, bottom - 4) === field
    })
  await expect.poll(isInSight, { timeout: 10_000 }).toBe(true)
  await essay.fill('بدنهٔ فلزی رساناست')
  await page.getByRole('button', { name: 'ثبت جواب' }).click()
  await page.evaluate(px => window.__setKeyboardInset!(px, true), 0)
  await page.getByRole('button', { name: 'سؤال بعدی' }).waitFor()
  await readFirst(page)
  await page.getByRole('button', { name: 'سؤال بعدی' }).click()

  await page.locator('math-field').click()
  const keyboard = page.locator('.ML__keyboard.is-visible')
  await keyboard.waitFor()
  await shell.send(page, 'App', 'backButton', { canGoBack: true })
  await keyboard.waitFor({ state: 'detached' })
  // Asked right after the keyboard has gone, so one press of Back must not have closed both.
  expect(await page.getByRole('dialog', { name: 'dazo', exact: true }).isVisible()).toBe(true)
}, 180_000)
