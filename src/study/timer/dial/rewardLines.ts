import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import type { FocusRules } from '../../data/records/preferences'
import type { TimerState } from '../../data/records/timer'

// What a round that has not begun will bring.

type Round = Pick<TimerState, 'mode' | 'durationSeconds'>

const minutesOf = ({ durationSeconds }: Round) => Math.round(durationSeconds / 60)

export function rewardFlameLine(round: Round, rules: FocusRules): { text: string; lit: boolean } {
  if (round.mode === 'stopwatch')
    return { text: `هر ${toPersianDigits(rules.checkin_minutes)} دقیقه «ادامه می‌دم»`, lit: true }
  if (minutesOf(round) < rules.min_reward_minutes)
    return { text: `زیر ${toPersianDigits(rules.min_reward_minutes)} دقیقه شعله نداره`, lit: false }
  return { text: 'تا آخر بری، شعله روشنه', lit: true }
}

/** Null when the round earns no points. */
export function rewardAfarinLine(round: Round, rules: FocusRules): string | null {
  const { afarin_per_minute: perMinute, block_minutes: blockMinutes } = rules
  const perBlock = rules.block_afarin[round.mode] ?? 0
  if (round.mode === 'stopwatch') {
    if (perMinute > 0) return `دقیقه‌ای ${toPersianDigits(perMinute)} آفرین`
    if (perBlock <= 0) return null
    return `هر ${toPersianDigits(blockMinutes)}′، ${formatPersianNumber(perBlock)} آفرین`
  }
  const minutes = minutesOf(round)
  if (minutes < rules.min_reward_minutes) return null
  const blocks = round.mode === 'pomodoro' ? 1 : Math.floor(minutes / blockMinutes)
  const amount = perMinute > 0 ? minutes * perMinute : blocks * perBlock
  return amount > 0 ? `تا آخر بری ${formatPersianNumber(amount)} آفرین` : null
}
