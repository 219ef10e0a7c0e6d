import { weekMs } from '@/core/time/durations'
import { startOfTehranWeek } from '../core/clock'
import { velmorOf } from '../core/ledger'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { conversion, costs, freeAllowance, podcastBySeconds, quizByCount } from './rules'

export function walletOf(server: ApiServer, account: Account) {
  const { clock, ledger } = server
  const economy = ledger.settle(account)
  const { free, reserve, gifts, refill_from, afarin } = economy
  const total = velmorOf(economy)
  const intervalMs = freeAllowance.interval_seconds * 1000
  const refillsLeft = Math.ceil((freeAllowance.cap - free) / freeAllowance.step)
  const refillAt = (count: number) => (refill_from === null ? null : clock.iso(refill_from + count * intervalMs))
  return {
    total,
    free,
    reserve: total - free,
    held: 0,
    available: total,
    free_cap: freeAllowance.cap,
    refill_step: freeAllowance.step,
    refill_interval_seconds: freeAllowance.interval_seconds,
    next_refill_at: refillAt(1),
    full_at: refillAt(refillsLeft),
    server_time: clock.iso(),
    quotes: { ...costs, quiz_by_count: quizByCount, podcast_by_seconds: podcastBySeconds },
    conversion: conversionOf(server, account),
    afarin,
    lots: [
      ...gifts.map(({ expires_at, ...gift }) => ({ ...gift, expires_at: clock.iso(expires_at) })),
      ...(reserve ? [{ source: 'plan', label: 'ذخیره', remaining: reserve, expires_at: null }] : []),
    ],
  }
}

/** What may still be converted this week. */
export function conversionOf({ clock }: ApiServer, account: Account) {
  const week = startOfTehranWeek(clock.now())
  const used = Object.values(account.economy.entries)
    .filter(entry => entry.currency === 'velmor' && entry.rule === 'velmor_conversion' && entry.at >= week)
    .reduce((sum, entry) => sum + entry.amount, 0)
  return {
    rate: conversion.afarin_per_velmor,
    weekly_cap: conversion.weekly_cap,
    used_this_week: used,
    remaining: Math.max(0, conversion.weekly_cap - used),
    resets_at: clock.iso(week + weekMs),
  }
}
