import { create } from 'zustand'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { toPersianDigits } from '@/core/format/persian'
import type { RewardItem } from '@/core/session/records'
import { trackEvent } from '@/core/telemetry/telemetry'
import { adoptAfarinBalance } from './afarinBalance'
import { alreadyCounted, announceBalanceChange, type BalanceChange, isBalanceAnimationPlaying } from './balanceChange'

interface RewardQueue {
  /** Rewards that wait to be shown. */
  queue: RewardItem[]
  /** The earliest `at` among them, as `BalanceChange` means it. */
  at: number
  push: (items: RewardItem[], at: number) => void
  take: () => RewardItem[]
}

export const useRewardQueue = create<RewardQueue>()((set, get) => ({
  queue: [],
  at: 0,
  push: (items, at) =>
    set(waiting => ({ queue: [...waiting.queue, ...items], at: waiting.queue.length ? Math.min(waiting.at, at) : at })),
  take: () => {
    const { queue } = get()
    if (queue.length) set({ queue: [] })
    return queue
  },
}))

/** True until the student has seen what was earned. What opens by itself waits, or it would cover that. */
export const isRewardShowing = () => isBalanceAnimationPlaying() || useRewardQueue.getState().queue.length > 0

/**
 * Takes in what a reply granted: the new balance, if it tells one, and the rewards, which show a moment later.
 * `sentAt` is when the request was sent.
 */
export function applyRewards(
  rewards: RewardItem[] | null | undefined,
  afarinBalance?: number | null,
  sentAt = Date.now(),
) {
  adoptAfarinBalance(afarinBalance, sentAt)
  const granted = rewards?.filter(({ amount }) => amount > 0) ?? []
  if (granted.length) notifyLocalChange('afarin')
  if (granted.some(({ currency }) => currency === 'velmor')) notifyLocalChange('wallet')

  const shown = rewards?.filter(({ amount, capped }) => amount > 0 || capped) ?? []
  if (!shown.length) return
  useRewardQueue.getState().push(shown, typeof afarinBalance === 'number' ? alreadyCounted : sentAt)
  trackEvent('reward_shown')
}

const rewardRuleLabels: Partial<Record<string, string>> = {
  read_goftar: 'خوندن گفتار',
  focus_full: 'دور تمرکز',
  focus_countdown: 'تایمر',
  focus_stopwatch: 'کرنومتر',
  quiz_correct: 'جواب درست',
  quiz_perfect: 'آزمونک بی‌غلط',
  essay: 'جواب تشریحی',
  streak_7: '۷ روز پیاپی',
  profile_complete: 'پروفایل کامل',
  welcome: 'خوش اومدی',
}

const rewardLabel = ({ rule, label }: Pick<RewardItem, 'rule' | 'label'>) => rewardRuleLabels[rule] ?? label

/** One change for each currency, in the order in which they came. */
export function groupRewards(items: RewardItem[], at: number): BalanceChange[] {
  const granted = items.filter(({ amount }) => amount > 0)
  if (!granted.length) {
    if (!items.some(({ capped }) => capped)) return []
    return [{ currency: 'afarin', delta: 0, reason: 'سقف آفرین امروز پر شد', at }]
  }
  return [...new Set(granted.map(({ currency }) => currency))].map(currency => {
    const group = granted.filter(item => item.currency === currency)
    const delta = group.reduce((sum, { amount }) => sum + amount, 0)
    return { currency, delta, reason: reasonOf(group), at }
  })
}

function reasonOf(items: RewardItem[]) {
  const [first] = items as [RewardItem]
  const count = toPersianDigits(items.length)
  if (items.length === 1) return rewardLabel(first)
  if (items.some(({ rule }) => rule !== first.rule)) return `${count} کار خوب`
  return first.rule === 'read_goftar' ? `${count} گفتار خوندی` : `${rewardLabel(first)} ×${count}`
}

export function flushRewardQueue() {
  const { at, take } = useRewardQueue.getState()
  for (const change of groupRewards(take(), at)) announceBalanceChange(change)
}
