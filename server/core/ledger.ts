import { randomUUID } from 'node:crypto'
import type { RewardItem } from '@/core/session/records'
import { dayMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { afarinDailyCap, expiryDays, freeAllowance, type Rule, ruleOf } from '../economy/rules'
import type { AccountEconomy, LedgerEntry } from '../economy/state'
import type { Clock } from './clock'
import type { Pulse } from './pulse'
import type { Account } from './state'

type Currency = LedgerEntry['currency']

export interface Ledger {
  /** Takes velmor for an action; null when there is too little. A request that comes again is charged nothing more. */
  charge: (
    account: Account,
    what: { action: string; price: number },
    requestId: string,
  ) => { amount: number; repeated: boolean } | null
  /**
   * Gives the reward of a rule for one event; null when that event has had it. Without an amount the rule's own is
   * given. When studying has earned the day's full afarin, the item is `capped` and its amount 0.
   */
  grant: (
    account: Account,
    rule: Rule,
    eventId: string,
    more?: { amount?: number; currency?: Currency; label?: string },
  ) => RewardItem | null
  /** Takes afarin; false when there is too little. An event that comes again takes nothing more. */
  spend: (account: Account, what: { rule: string; label: string; price: number }, eventId: string) => boolean
  /** Puts velmor in by another way than a reward: bought, converted, redeemed. False when the event was counted. */
  add: (account: Account, what: { source: string; label: string; amount: number }, eventId: string) => boolean
  /** Called after each charge that was not a repetition. */
  onCharge: (listener: (account: Account) => void) => void
  /** Whether an event was counted under a rule or an action. */
  counted: (account: Account, currency: Currency, rule: string, eventId: string) => boolean
  /** The balances as of now: refills counted in, expired gifts gone. */
  settle: (account: Account) => AccountEconomy
  /** Afarin that studying earned today. */
  earnedToday: (account: Account) => number
}

const keyOf = (currency: Currency, rule: string, eventId: string) => `${currency}:${rule}:${eventId}`

export function createLedger(clock: Clock, pulse: Pulse): Ledger {
  const chargeListeners: ((account: Account) => void)[] = []

  function settle({ economy }: Account) {
    const now = clock.now()
    economy.gifts = economy.gifts.filter(gift => gift.remaining > 0 && gift.expires_at > now)
    if (economy.free >= freeAllowance.cap) {
      economy.refill_from = null
      return economy
    }
    economy.refill_from ??= now
    const intervalMs = freeAllowance.interval_seconds * 1000
    const steps = Math.max(0, Math.floor((now - economy.refill_from) / intervalMs))
    economy.free = Math.min(freeAllowance.cap, economy.free + steps * freeAllowance.step)
    economy.refill_from = economy.free < freeAllowance.cap ? economy.refill_from + steps * intervalMs : null
    return economy
  }

  function record(
    account: Account,
    eventId: string,
    entry: Pick<LedgerEntry, 'currency' | 'kind' | 'rule' | 'label' | 'amount'>,
  ) {
    const key = keyOf(entry.currency, entry.rule, eventId)
    account.economy.entries[key] = { id: randomUUID(), ...entry, at: clock.now() }
    pulse.raise(account, entry.currency === 'velmor' ? 'wallet' : 'afarin')
  }

  const find = (account: Account, currency: Currency, rule: string, eventId: string) =>
    account.economy.entries[keyOf(currency, rule, eventId)]

  function putIn(account: Account, source: string, label: string, amount: number) {
    const economy = settle(account)
    const days = expiryDays[source]
    if (!days) economy.reserve += amount
    else economy.gifts.push({ source, label, remaining: amount, expires_at: clock.now() + days * dayMs })
  }

  /** Gifts first, the soonest to expire before the others; then the free allowance; then the reserve. */
  function takeOut(economy: AccountEconomy, amount: number) {
    let left = amount
    const take = (from: number) => {
      const part = Math.min(left, from)
      left -= part
      return from - part
    }
    economy.gifts.sort((a, b) => a.expires_at - b.expires_at)
    for (const gift of economy.gifts) gift.remaining = take(gift.remaining)
    if (economy.free >= freeAllowance.cap && left > 0) economy.refill_from = clock.now()
    economy.free = take(economy.free)
    economy.reserve = take(economy.reserve)
  }

  const earnedToday = (account: Account) => {
    const today = startOfTehranDay(clock.now())
    return Object.values(account.economy.entries)
      .filter(entry => entry.currency === 'afarin' && entry.at >= today && entry.amount > 0)
      .filter(entry => ruleOf(entry.rule as Rule)?.studying)
      .reduce((sum, entry) => sum + entry.amount, 0)
  }

  return {
    charge: (account, { action, price }, requestId) => {
      const before = find(account, 'velmor', action, requestId)
      if (before) return { amount: -before.amount, repeated: true }
      const economy = settle(account)
      if (velmorOf(economy) < price) return null
      takeOut(economy, price)
      record(account, requestId, { currency: 'velmor', kind: 'spend', rule: action, label: action, amount: -price })
      for (const listener of chargeListeners) listener(account)
      return { amount: price, repeated: false }
    },
    grant: (account, rule, eventId, more = {}) => {
      const { kind, studying, ...own } = ruleOf(rule)
      const { amount, label, currency } = { amount: own.amount, label: own.label, currency: 'afarin' as const, ...more }
      if (find(account, currency, rule, eventId)) return null
      const given = studying ? Math.min(amount, Math.max(0, afarinDailyCap - earnedToday(account))) : amount
      if (currency === 'velmor') putIn(account, rule, label, given)
      else account.economy.afarin += given
      record(account, eventId, { currency, kind, rule, label, amount: given })
      return { rule, kind, amount: given, label, capped: given === 0 && amount > 0, currency }
    },
    spend: (account, { rule, label, price }, eventId) => {
      if (find(account, 'afarin', rule, eventId)) return true
      if (account.economy.afarin < price) return false
      account.economy.afarin -= price
      record(account, eventId, { currency: 'afarin', kind: 'spend', rule, label, amount: -price })
      return true
    },
    add: (account, { source, label, amount }, eventId) => {
      if (find(account, 'velmor', source, eventId)) return false
      putIn(account, source, label, amount)
      record(account, eventId, { currency: 'velmor', kind: source, rule: source, label, amount })
      return true
    },
    onCharge: listener => chargeListeners.push(listener),
    counted: (...event) => find(...event) !== undefined,
    settle,
    earnedToday,
  }
}

/** All velmor that can be spent. */
export const velmorOf = ({ free, reserve, gifts }: AccountEconomy) =>
  free + reserve + gifts.reduce((sum, gift) => sum + gift.remaining, 0)
