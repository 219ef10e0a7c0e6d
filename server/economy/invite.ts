import { randomInt } from 'node:crypto'
import { weekMs } from '@/core/time/durations'
import { tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { invite } from './rules'

const codeLetters = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789'
/** An invite is for new students. */
const newForMs = weekMs
const questionActions = ['chat', 'chat_deep', 'image_chat', 'counsel']

export const randomCode = () => Array.from({ length: 8 }, () => codeLetters[randomInt(codeLetters.length)]).join('')

export function newInviteCode(server: ApiServer): string {
  const code = randomCode()
  return server.accounts.all().some(({ economy }) => economy?.invite_code === code) ? newInviteCode(server) : code
}

export function inviteOf(server: ApiServer, account: Account, origin: string) {
  const friends = server.accounts.all().filter(({ economy }) => economy.invited_by?.account === account.id)
  const verified = friends.filter(({ economy }) => economy.invited_by?.rewarded_at).length
  const earned = Object.values(account.economy.entries).filter(({ rule }) => rule === 'invite')
  return {
    code: account.economy.invite_code,
    link: `${origin}/?ref=${account.economy.invite_code}`,
    ...invite,
    stats: {
      total: friends.length,
      verified,
      pending: friends.length - verified,
      velmor_earned: earned.reduce((sum, { amount }) => sum + amount, 0),
    },
  }
}

/** Redeems a friend's code. The same code sent again, after a lost answer, gives the same answer and nothing more. */
export function redeemInvite(server: ApiServer, account: Account, typed: string) {
  const code = typed.trim().toUpperCase()
  const inviter = server.accounts.all().find(({ economy }) => economy.invite_code === code)
  const refuse = (error: string) => ({ ok: false, invitee_velmor: 0, referrer_name: null, error })
  if (!inviter) return refuse('UNKNOWN_CODE')
  if (inviter === account) return refuse('OWN_CODE')
  const { economy } = account
  if (economy.invited_by && economy.invited_by.account !== inviter.id) return refuse('ALREADY_INVITED')
  if (!economy.invited_by) {
    if (server.clock.now() - account.created_at > newForMs) return refuse('NOT_NEW')
    economy.invited_by = { account: inviter.id, rewarded_at: null }
    server.ledger.grant(account, 'invited', inviter.id, { currency: 'velmor', amount: invite.invitee_velmor })
  }
  return {
    ok: true,
    invitee_velmor: invite.invitee_velmor,
    referrer_name: inviter.profile.first_name,
    error: null,
  }
}

/** Rewards the inviter once the friend has asked enough questions. */
export function rewardInviter(server: ApiServer, friend: Account) {
  const { invited_by, entries } = friend.economy
  if (!invited_by || invited_by.rewarded_at) return
  const inviter = server.accounts.byId(invited_by.account)
  const questions = Object.values(entries).filter(({ rule }) => questionActions.includes(rule))
  const days = new Set(questions.map(({ at }) => tehranDay(at)))
  if (!inviter || questions.length < invite.activation_questions || days.size < invite.activation_days) return
  const now = server.clock.now()
  invited_by.rewarded_at = now
  const velmor = invite.inviter_velmor
  server.ledger.grant(inviter, 'invite', friend.id, { currency: 'velmor', amount: velmor })
  inviter.economy.invite_news.push({ id: friend.id, friend: friend.profile.first_name ?? 'یک دوست', velmor, at: now })
}
