import { expect, test } from 'vitest'
import { defaultAvatar } from '@/avatar/data/avatar'
import { useNavStack } from '@/core/nav/navStack'
import type { DuelList, DuelSummary } from '../data/duelRecords'
import { challengeToDuel, useDuelChallenge } from './duelChallenge'
import { createDuelRequest, createdDuelEvent } from './duelOpponent'
import { duelPriceLabel, duelPriceNote } from './duelPrice'
import { findLostDuel } from './lostDuel'

test('the student reads what this duel and the next ones cost', () => {
  const note = (price: number, cost: number, freeDaily: number, opponent: string | null = null) =>
    duelPriceNote({ price, cost, freeDaily }, opponent)
  expect(note(0, 10, 1)).toBe('دوئلِ اول هر روز رایگانه؛ بعدش هر دوئل ۱۰ ولمور.')
  expect(note(0, 10, 2)).toBe('۲ دوئلِ اول هر روز رایگانه؛ بعدش هر دوئل ۱۰ ولمور.')
  expect(note(0, 0, 1)).toBe('دوئل رایگانه.')
  expect(note(10, 10, 1, 'سارا')).toContain('اگه سارا قبول نکنه، برمی‌گرده')
  expect(note(10, 10, 1)).toContain('اگه حریفت قبول نکنه')
  expect([0, 10].map(duelPriceLabel)).toEqual(['رایگان', '۱۰ ولمور'])
})

test('a request names its one opponent, or asks for a random classmate', () => {
  const sara = { firstName: 'سارا', avatar: defaultAvatar }
  const nobody = { presenceId: null, code: null, friend: null }
  const opponents = [null, { ...sara, presenceId: 'p1' }, { ...sara, code: 'ABC234' }, { ...sara, friend: 'f1' }]
  expect(opponents.map(opponent => createDuelRequest(7, null, opponent))).toEqual(
    [
      { ...nobody, random: true },
      { ...nobody, presenceId: 'p1', random: false },
      { ...nobody, code: 'ABC234', random: false },
      { ...nobody, friend: 'f1', random: false },
    ].map(who => ({ bookId: 7, topicId: null, ...who })),
  )
  expect(opponents.map(createdDuelEvent)).toEqual([
    'duel_created_random',
    'duel_created_invite',
    'duel_created_code',
    'duel_created_friend',
  ])
})

test('a page that opens over the choices for a duel is not hidden behind them', () => {
  challengeToDuel({ opponent: null })
  expect(useDuelChallenge.getState()).toEqual({ opponent: null })
  useNavStack.getState().openFocus()
  expect(useDuelChallenge.getState()).toBeNull()
})

test('a duel that was created although its answer got lost is recognised', () => {
  const triedAt = Date.parse('2026-01-05T10:00:00Z')
  const duel = (id: string, more: Partial<DuelSummary> = {}) =>
    ({
      id,
      status: 'active',
      bookId: 7,
      challenger: true,
      me: { played: 0 },
      createdAt: '2026-01-05T10:00:04Z',
      ...more,
    }) as DuelSummary
  const found = (duels: DuelSummary[], knownIds: string[] | null) =>
    findLostDuel({ yourTurn: duels, waiting: [], finished: [] } as unknown as DuelList, {
      bookId: 7,
      opponent: null,
      triedAt,
      knownIds,
      mayArriveLate: false,
    })?.id

  expect(found([duel('old'), duel('new')], ['old'])).toBe('new')
  expect(found([duel('old')], ['old'])).toBeUndefined()
  // Neither another book's duel nor an invitation is the student's own new one.
  expect(found([duel('other', { bookId: 8 }), duel('invited', { challenger: false })], [])).toBeUndefined()
  // The student has found it without our help, and now wants another.
  expect(found([duel('begun', { me: { played: 1 } as DuelSummary['me'] })], [])).toBeUndefined()
  // Nobody has played it, and its time is over.
  expect(found([duel('late', { status: 'expired' })], [])).toBeUndefined()
  // Before the first list has arrived, only the time tells.
  expect(found([duel('old', { createdAt: '2026-01-05T09:59:00Z' }), duel('new')], null)).toBe('new')
})
