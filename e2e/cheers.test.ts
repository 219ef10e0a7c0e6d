/*
 * Follows a cheer from the sender's card to the friend's notice, and a league result from its
 * sheet to the server's log. Both tests prepare accounts through the world's control before a page
 * opens, then act only through what a student sees. The balance and the request log show what the
 * screen can't: that something was charged or reported once.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { beginQuietly } from './support/beginQuietly'
import { reload } from './support/reload'
import { openWorld, waitForApp } from './support/world'

const world = await openWorld()
const { control } = world
const [negar, parsa] = ['09120000012', '09120000013']
const sheetOf = (page: Page, name: string) => page.getByRole('dialog', { name })
const readAfarin = (page: Page) =>
  page.evaluate(async () => ((await (await fetch('/api/v1/afarin')).json()) as { balance: number }).balance)

/** A round that began ten minutes ago. */
const runningRound = () => ({
  status: 'running',
  mode: 'pomodoro',
  task_id: null,
  book_id: null,
  topic_id: null,
  planned_seconds: 1500,
  elapsed_seconds: 0,
  started_at: Date.now() - 600_000,
  segment_started_at: Date.now() - 600_000,
  completed_at: null,
  checked_blocks: 0,
  rounds: 0,
})

test('a cheer is paid once although its answer was lost, and its notice leads the friend to the room', async () => {
  await beginQuietly(control, negar)
  // In a full room, who is shown without searching depends on the hour.
  await control.setCrowdSize(0)
  // The friend needs a round in progress before the room is opened, as the test looks for his desk
  // there. Ten of the round's 25 minutes have passed, so it doesn't end during the test.
  await control.changeAccount(parsa, { study: { rounds: { round: runningRound() } } })
  const page = await world.open('/#/study/crowd', { mobile: negar })
  await waitForApp(page)
  await page.getByRole('button', { name: 'میز پارسا' }).first().click()
  const card = sheetOf(page, 'میز پارسا')
  await card.getByText('به پارسا انرژی بده').waitFor()
  const friend = await world.open('/#/profile', { mobile: parsa })
  await waitForApp(friend)
  await card.getByRole('button', { name: 'بدرخش، طلایی، ۳۰ آفرین' }).click()
  // Read before the fault is set and the cheer is sent, so that the difference is the price of
  // this cheer alone.
  const before = await readAfarin(page)
  await control.addFault({ path: '/api/v1/study/room/cheers', method: 'POST', cut: 'after', times: 1 })
  await card.getByRole('button', { name: 'بفرست برای پارسا • ۳۰ آفرین' }).click()
  await card.getByRole('button', { name: 'بدرخش، رسید', pressed: true }).waitFor()
  // From 100 the balance must fall to 70. A repeated request that was charged again would leave
  // 40.
  expect(await readAfarin(page)).toBe(before - 30)

  await card.getByRole('button', { name: 'کم نیار!، وقتی خسته‌ست' }).click()
  await card.getByText('انرژیت به پارسا رسید').waitFor()
  // Two cheers today are the one whose answer was lost and the one just sent, so the first wasn't
  // counted twice.
  await card.getByRole('img', { name: 'امروز ۲ تشویق گرفته' }).waitFor()

  await friend.getByText('نگار بهت انرژی داد').last().click()
  await friend.getByRole('heading', { name: 'اتاق مطالعه' }).waitFor()
})

test("last week's result is shown once", async () => {
  const result = { week: '2026-01-03', tier: 0, tier_after: 1, outcome: 'up', rank: 2, size: 14, score: 260, prize: 60 }
  await beginQuietly(control, negar, { room: { result } })
  const page = await world.open('/#/study/crowd', { mobile: negar })
  await waitForApp(page)
  const sheet = sheetOf(page, 'نتیجهٔ لیگ هفته')
  await sheet.getByText('رفتی لیگ نقره‌ای!').waitFor()
  await sheet.getByRole('button', { name: 'بزن بریم' }).click()
  await sheet.waitFor({ state: 'hidden' })

  await reload(page)
  await page.getByRole('button', { name: /باز کردن جدول لیگ/ }).waitFor()
  // A sheet that must not appear can't be waited for. The pause gives a late one its chance before
  // the count.
  await page.waitForTimeout(1500)
  expect(await sheet.count()).toBe(0)
  // The log covers both loads of the page, so the second one has reported nothing.
  expect(await control.readLog({ path: '/api/v1/study/league/result/seen' })).toHaveLength(1)
})
