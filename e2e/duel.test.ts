/*
 * Plays duels from the choice of a book to the result, between two browsers or against a simulated
 * student. Helpers create the duel and play whole turns, and each returned number of questions
 * shows whether a turn had its full length. The later tests cut single requests on the duel's own
 * paths, which playStranger reads from the address once the first question is open. They then
 * check that an answer isn't lost and that no question is skipped.
 */
import type { Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { triedMobile } from '../server/auth/students'
import { foldDigits } from '../src/core/format/foldDigits'
import { beginQuietly, keepQuiet } from './support/beginQuietly'
import { answerDuel, playTurn, questionTimer } from './support/playDuel'
import { readFirst } from './support/readFirst'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const [negar, arash] = ['09120000012', '09120000011']
/** For what another browser or a simulated student has to do first. */
const patience = { timeout: 45_000 }

vi.setConfig({ testTimeout: 240_000 })

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
/**
 * Folds Persian digits first, as parseInt knows only Latin ones. Text after the number is ignored.
 */
const readSeconds = async (page: Page) => Number.parseInt(foldDigits(await questionTimer(page).innerText()), 10)

/** Takes the biology book, and any chapter of it. */
async function makeDuel(page: Page, opponent: string) {
  const dialog = page.getByRole('dialog', { name: `دوئل با ${opponent}` })
  await dialog.waitFor(patience)
  await dialog.getByRole('button', { name: /^زیست یازدهم/ }).click()
  await button(page, /^یه فصل تصادفی/).click()
  await button(page, /^بساز و شروع کن/).click()
  // The second of two impatient taps falls on the first question, which must stay open.
  await button(page, 'شروع دور ۱').dblclick({ delay: 150, ...patience })
}

/** Starts the first turn against a simulated student. */
async function playStranger(opponent: [number, number] | null) {
  await beginQuietly(control, triedMobile)
  await control.setDuelPace({ writing: [0, 0], opponent })
  const page = await world.open('/#/study/duels', { mobile: triedMobile, hasTouch: true })
  await waitForApp(page)
  await button(page, 'دوئل با یه نفر تصادفی').click()
  await makeDuel(page, 'یه هم‌پایهٔ تصادفی')
  // The duel's id is read from the address below, so the question has to be on the screen first.
  await questionTimer(page).waitFor()
  const id = new URL(page.url()).hash.split('/').at(-1)
  const duelPath = `/api/v1/duels/${id}`
  return { page, duelPath, answerPath: `${duelPath}/answer`, nextPath: `${duelPath}/next` }
}

test('two students play a whole duel, from the link to the prize', async () => {
  await beginQuietly(control, negar)
  await keepQuiet(control, arash)
  await control.setDuelPace({ writing: [0, 0] })
  const friend = await world.open('/', { mobile: arash, hasTouch: true })
  await waitForApp(friend)
  // The code belongs to the signed-in student, so the link is fetched inside the friend's page.
  const link = new URL((await friend.evaluate(async () => (await fetch('/api/v1/duels/code')).json())).link)

  // The link comes before the sign-in.
  const page = await world.open(link.pathname + link.search, { hasTouch: true })
  await page.waitForURL(url => url.pathname !== '/')
  await world.signIn(page, negar)
  await page.goto('/')
  await page.getByRole('dialog', { name: 'دوئل با آرش' }).waitFor(patience)
  // Closing the page doesn't use the invitation up, but the duel does.
  await page.reload()
  await makeDuel(page, 'آرش')
  // The invitation outlived the reload above. Now that the duel exists it must be gone, or the
  // next start would offer it again.
  expect(await page.evaluate(() => localStorage.getItem('velmor-pending-duel:v1'))).toBeNull()
  // A round has three questions. The turns are 3, 6, 6 and 3: round 1 for the first player, rounds
  // 1 and 2 for the friend, 2 and 3 for the first, then 3 for the friend. Each plays nine.
  expect(await playTurn(page, true)).toBe(3)

  await friend.getByText('نگار به دوئل دعوتت کرد').waitFor(patience)
  await button(friend, 'بزن بریم').click()
  await button(friend, 'قبول و شروع').click()
  expect(await playTurn(friend, false)).toBe(6)
  await button(friend, 'واکنش ۲').click()
  // The first player's page learns of the friend's turn without being reloaded.
  await button(page, /^دور ۲ و ۳$/).waitFor(patience)
  await page.getByRole('img', { name: 'واکنش آرش' }).waitFor(patience)
  await button(page, /^دور ۲ و ۳$/).click()
  expect(await playTurn(page, true)).toBe(6)
  await button(friend, /^دور ۳$/).click(patience)
  expect(await playTurn(friend, false)).toBe(3)

  await friend.getByRole('heading', { name: 'باختی' }).waitFor()
  await page.getByRole('heading', { name: 'بردی!' }).waitFor(patience)
  await page.getByText('جایزهٔ برد').scrollIntoViewIfNeeded()
  await page.getByText('+۱۵').waitFor()
  // All nine are this player's own right answers, three from the first turn and six from the
  // second.
  expect(await page.getByRole('img', { name: 'درست جواب دادی' }).count()).toBe(9)
  const history = await page.evaluate(async () => (await fetch('/api/v1/afarin/history')).json())
  // The history comes from the server and shows that the prize was booked once, whatever the
  // screen displays.
  expect(history.items.filter(({ rule }: { rule: string }) => rule === 'duel_win')).toHaveLength(1)

  // What was not understood leads to the tutor and into the book.
  await button(page, /^از dazo بپرس چرا/)
    .first()
    .click()
  await expect.poll(() => page.getByRole('textbox').last().inputValue()).toContain('تو دوئل این سؤال رو داشتم')
})

test('a student alone plays a simulated one, and neither a lost reply nor leaving costs a question', async () => {
  const { page, answerPath, nextPath } = await playStranger([2, 2])
  // The answer reaches the server but its reply is lost. The score must still appear without a
  // second tap.
  await control.addFault({ path: answerPath, cut: 'after', times: 1 })
  await answerDuel(page, true)
  await page.getByRole('status').getByText('امتیاز').waitFor(patience)
  // The same for the step to the next question. If a repeated request moved on once more, a
  // question would be skipped and the count below would be too low.
  await control.addFault({ path: nextPath, cut: 'after', times: 1 })
  await readFirst(page)
  await button(page, 'سؤال بعدی').click()

  const before = await readSeconds(page)
  await page.reload()
  await waitForApp(page)
  // The clock runs on during the reload. With 40 seconds left before, a reading of 40 or more
  // would mean that reloading buys time.
  expect(await readSeconds(page)).toBeLessThan(before)
  // One of the round's three questions is already answered, so two are left.
  expect(await playTurn(page, true)).toBe(2)
  await button(page, /^دور ۲ و ۳$/).waitFor(patience)
})

test('an answer that was tapped in time counts, although the line is dead for some seconds or the page is killed', async () => {
  const { page, duelPath, answerPath } = await playStranger(null)
  // Without a number of times the fault stays until clearFaults, so repeated tries fail as well.
  await control.addFault({ path: answerPath, cut: 'before' })
  await answerDuel(page, true)
  await page.getByText(/جوابت سر جاشه/).waitFor()
  await page.locator('button[data-state="wait"]').waitFor()
  await control.clearFaults()
  // Nothing is tapped after the line is back. The kept answer has to be sent by the app itself.
  await page.getByRole('status').getByText('امتیاز').waitFor()

  await readFirst(page)
  await button(page, 'سؤال بعدی').click()
  await control.addFault({ path: answerPath, cut: 'before' })
  await answerDuel(page, true)
  await page.getByText(/جوابت سر جاشه/).waitFor()
  // It is sent wherever the app opens.
  await page.goto('about:blank')
  // Cleared while no app is open, so the answer can only arrive through the next start.
  await control.clearFaults()
  await page.goto('/')
  const readRight = () => page.evaluate(async path => (await (await fetch(path)).json()).me.correct, duelPath)
  // Two right answers are the one sent after the dead line and the one kept through the killed
  // page. The server is polled because the sending takes a moment after the start.
  await expect.poll(readRight, { timeout: 10_000 }).toBe(2)
})
