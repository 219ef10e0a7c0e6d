import { startOfTehranDay } from '@/core/time/tehranDays'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { profileSteps } from '../onboarding/profile'
import { streakOf } from '../study/days'
import { afarinDailyCap, invite, type Rule, rewardRules, ruleOf } from './rules'
import type { LedgerEntry } from './state'
import { conversionOf } from './wallet'

/** The lines of the afarin ledger, newest first. */
function afarinEntries({ economy }: Account) {
  return Object.values(economy.entries)
    .filter(entry => entry.currency === 'afarin' && entry.amount !== 0)
    .reverse()
    .sort((a, b) => b.at - a.at)
}

const lineOf =
  (server: ApiServer) =>
  ({ currency, at, ...entry }: LedgerEntry) => ({ ...entry, at: server.clock.iso(at) })

export function afarinOf(server: ApiServer, account: Account) {
  const today = startOfTehranDay(server.clock.now())
  const entries = afarinEntries(account)
  const ofToday = entries.filter(entry => entry.at >= today)
  const streak = streakOf(account, server.clock.now())
  return {
    balance: account.economy.afarin,
    today_total: ofToday.reduce((sum, { amount }) => sum + Math.max(0, amount), 0),
    earned_today: server.ledger.earnedToday(account),
    daily_cap: afarinDailyCap,
    streak_days: streak,
    today: ofToday.map(lineOf(server)),
    history: entries.slice(0, 30).map(lineOf(server)),
    ways: waysOf(account, streak),
    conversion: conversionOf(server, account),
  }
}

interface HistoryQuery {
  limit: number
  cursor?: string
  direction?: 'in' | 'out'
}

/** A page of the ledger; the cursor is the last line's id, so that new lines move no page. */
export function afarinHistory(server: ApiServer, account: Account, { limit, cursor, direction }: HistoryQuery) {
  const entries = afarinEntries(account)
  const start = cursor ? entries.findIndex(entry => entry.id === cursor) + 1 : 0
  const rest = entries.slice(start).filter(({ amount }) => !direction || amount > 0 === (direction === 'in'))
  const items = rest.slice(0, limit).map(lineOf(server))
  return { items, next_cursor: rest.length > limit ? items.at(-1)?.id : null }
}

/** Ways to earn. Once given, those of a student also tell what is done. */
export function waysOf(account?: Account, streak = 0) {
  const had = (rule: string) => Object.values(account?.economy.entries ?? {}).some(entry => entry.rule === rule)
  const done = {
    // Each run earns this one anew.
    streak_7: streak >= 7,
    streak_30: had('streak_30'),
    profile_complete: Boolean(account && profileSteps.every(step => step.done(account.profile))),
  } as Partial<Record<string, boolean>>
  const ways = (Object.keys(rewardRules) as Rule[]).flatMap(rule => {
    const { kind, label: title, way: body, amount } = ruleOf(rule)
    return body ? [{ rule, kind, title, body, amount, currency: 'afarin', done: done[rule] ?? false }] : []
  })
  const { kind, label: title } = rewardRules.invite
  const body = 'وقتی دوستت اولین سؤال‌هاش رو بپرسه'
  return [
    ...ways,
    { rule: 'invite', kind, title, body, amount: invite.inviter_velmor, currency: 'velmor', done: false },
  ]
}
