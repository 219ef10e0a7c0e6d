import { act, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setSectionChangeHandler } from '@/core/bus/invalidationBus'
import type { RewardItem } from '@/core/session/records'
import { usePointsStore } from './afarinBalance'
import { alreadyCounted, type BalanceChange, registerPillTarget } from './balanceChange'
import { RewardToastScheduler } from './RewardToastScheduler'
import { applyRewards, groupRewards, isRewardShowing, useRewardQueue } from './rewards'

const item = (rule: string, amount: number, more: Partial<RewardItem> = {}): RewardItem => ({
  rule,
  kind: 'read',
  amount,
  label: 'برچسب خودش',
  capped: false,
  currency: 'afarin',
  ...more,
})

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 })
  usePointsStore.setState({ balance: 0, sentAt: 0 })
  useRewardQueue.setState({ queue: [] })
})
afterEach(() => {
  vi.useRealTimers()
})

const read = item('read_goftar', 5)
test.each([
  [
    [read, read, read],
    [15, '۳ گفتار خوندی'],
  ],
  [[item('focus_full', 10)], [10, 'دور تمرکز']],
  [
    [item('focus_full', 10), item('focus_full', 10)],
    [20, 'دور تمرکز ×۲'],
  ],
  [
    [item('focus_full', 10), item('quiz_correct', 2)],
    [12, '۲ کار خوب'],
  ],
  [[item('duel_win', 15)], [15, 'برچسب خودش']],
  [[item('essay', 0, { capped: true })], [0, 'سقف آفرین امروز پر شد']],
  [
    [item('essay', 0, { capped: true }), read],
    [5, 'خوندن گفتار'],
  ],
])('rewards are told as one change (%#)', (items, [delta, reason]) => {
  expect(groupRewards(items, 7)).toEqual([{ currency: 'afarin', delta, reason, at: 7 }])
})

test('rewards that follow each other are shown once, a moment after the last, a change for each currency', async () => {
  const played: BalanceChange[] = []
  const held: string[] = []
  // A pill in a sheet, so that changes play on it at once.
  const sheet = document.createElement('div')
  sheet.setAttribute('role', 'dialog')
  const pill = sheet.appendChild(document.createElement('span'))
  for (const box of [sheet, pill]) box.getBoundingClientRect = () => new DOMRect(10, 10, 100, 40)
  document.body.append(sheet)
  const stopPill = registerPillTarget(() => ({
    element: () => pill,
    hold: currency => held.push(currency),
    release: currency => held.splice(held.indexOf(currency), 1),
    play: async (_, change) => void played.push(change),
  }))
  const changed = vi.fn()
  const stopHandler = setSectionChangeHandler(sections => changed([...sections]))
  render(<RewardToastScheduler />)

  act(() => applyRewards([item('welcome', 50, { currency: 'velmor' }), read], 105, 999_000))
  expect(usePointsStore.getState().balance).toBe(105)
  expect(held.sort()).toEqual(['afarin', 'velmor'])
  await act(() => vi.advanceTimersByTimeAsync(300))
  expect(changed.mock.calls).toEqual([[['afarin', 'wallet']]])
  act(() => applyRewards([read], null))
  await act(() => vi.advanceTimersByTimeAsync(449))
  expect(played).toEqual([])
  expect(isRewardShowing()).toBe(true)
  await act(() => vi.advanceTimersByTimeAsync(1))
  expect(played).toEqual([
    { currency: 'velmor', delta: 50, reason: 'خوش اومدی', at: alreadyCounted },
    { currency: 'afarin', delta: 10, reason: '۲ گفتار خوندی', at: alreadyCounted },
  ])
  expect(held).toEqual([])
  expect(isRewardShowing()).toBe(false)
  stopPill()
  stopHandler()
  sheet.remove()
})

test('a reply without rewards only tells the balance', () => {
  applyRewards([item('essay', 0)], 120)
  applyRewards(undefined, undefined)
  expect(usePointsStore.getState().balance).toBe(120)
  expect(useRewardQueue.getState().queue).toEqual([])
})
