import { type FocusRules, focusRulesSchema, type TimerMode } from '@/study/data/records/preferences'
import type { Account } from '../core/state'
import { type Rule, rewardRules } from '../economy/rules'

export const roundReward: Record<TimerMode, Rule> = {
  pomodoro: 'focus_full',
  countdown: 'focus_countdown',
  stopwatch: 'focus_stopwatch',
}

const amounts = Object.entries(roundReward).map(([mode, rule]) => [mode, rewardRules[rule].amount])

export const focusRules: FocusRules = focusRulesSchema.parse({
  block_afarin: Object.fromEntries(amounts),
  lock_multiplier: 2,
  lock_full_percent: 80,
})

/** The rules for one student. A test changes them with PATCH /control/accounts/{mobile} {study: {focus_rules: {…}}}. */
export const focusRulesOf = ({ study }: Account): FocusRules => ({ ...focusRules, ...study.focus_rules })
