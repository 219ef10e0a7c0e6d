import { dayMs, hourMs } from '@/core/time/durations'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { triedMobile } from '../auth/students'
import type { ApiServer } from '../core/server'
import { redeemInvite, rewardInviter } from './invite'
import { costs, type Rule, welcomeVelmor } from './rules'
import { buyItems } from './shop'

/** What days of study earned, and at which hour. */
const studyDays: [hour: number, rule: Rule][][] = [
  [
    [16.2, 'read_goftar'],
    [16.8, 'read_goftar'],
    [17.5, 'focus_full'],
    [18, 'quiz_correct'],
    [18.1, 'quiz_correct'],
  ],
  [
    [9.5, 'focus_full'],
    [10.1, 'focus_full'],
    [15.4, 'read_goftar'],
  ],
  [
    [19, 'focus_countdown'],
    [19.6, 'quiz_correct'],
    [19.7, 'quiz_perfect'],
    [20.5, 'read_goftar'],
  ],
]

/** The tried student invited two friends, then studied for four weeks with two days off, and bought a few things. */
export function seedHistory(server: ApiServer) {
  const { clock, ledger } = server
  const [student, friend, idleFriend] = server.accounts.all()
  if (student?.mobile !== triedMobile || !friend || !idleFriend) return
  const started = clock.now()
  const today = startOfTehranDay(started)
  // The past goes through the ledger as the present does, with the clock turned back.
  const goTo = (daysAgo: number, hour: number) => clock.set(today - daysAgo * dayMs + hour * hourMs)

  for (const account of server.accounts.all()) {
    goTo(58, 12)
    ledger.grant(account, 'welcome', 'onboarding', { currency: 'velmor', amount: welcomeVelmor })
    ledger.grant(account, 'welcome', 'onboarding')
  }
  for (const invited of [friend, idleFriend]) redeemInvite(server, invited, student.economy.invite_code)
  goTo(57, 18)
  for (const question of ['1', '2', '3']) ledger.charge(friend, { action: 'chat', price: costs.chat }, question)
  rewardInviter(server, friend)
  student.economy.invite_news = []

  for (let ago = 28; ago > 0; ago--) {
    if (ago === 12 || ago === 19) continue
    for (const [hour, rule] of studyDays[ago % studyDays.length] ?? []) {
      goTo(ago, hour)
      ledger.grant(student, rule, `${ago}-${hour}`)
    }
    if (ago === 5) ledger.grant(student, 'streak_7', 'first')
  }
  goTo(2, 21)
  buyItems(server, student, ['lamp', 'mug', 'plant-cactus', 'clock'])

  // An hour ago: a round, and two questions that the free allowance still has to make up for.
  clock.set(started - hourMs)
  ledger.grant(student, 'focus_full', 'last')
  for (const question of ['1', '2']) ledger.charge(student, { action: 'chat', price: costs.chat }, question)
  server.state.clock_offset = 0
}
