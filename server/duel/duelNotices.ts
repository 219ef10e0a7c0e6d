/*
 * Words the notices of a duel and sends them to one side. tellTurn and tellResult name the
 * opponent as the receiving side sees them, and both go out through send, which decides whether
 * there is anyone to tell.
 */
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { ApiServer } from '../core/server'
import { sendLiveNotice } from '../notices/sendLiveNotice'
import { resultOf } from './duelViews'
import { accountOfSide, otherSide, playerOf, sideOf } from './players'
import { openRounds, questionCount, turnHours } from './rules'
import type { Duel, DuelSide } from './state'

function send(server: ApiServer, duel: Duel, side: DuelSide, kind: string, text: { title: string; body: string }) {
  // A simulated opponent has no account, so nothing is sent.
  const account = accountOfSide(server, side)
  // Whoever isn't invited yet has never heard of the duel, and couldn't open it.
  if (!account || !sideOf(duel, account)) return
  sendLiveNotice(server, account, { kind, ...text, url: `/#/study/duel/${duel.id}`, tag: `duel-${duel.id}` })
}

export function tellTurn(server: ApiServer, duel: Duel, side: DuelSide) {
  const { firstName } = playerOf(server, otherSide(duel, side), side)
  // Side 1 gets an invitation until the duel is accepted, and after that a plain turn notice like
  // side 0.
  if (side.place === 1 && !duel.accepted) {
    return send(server, duel, side, 'duel_invite', {
      title: `⚔️ ${firstName} به دوئل دعوتت کرد`,
      body: `${toPersianDigits(questionCount)} سؤال از ${duel.book.label}؛ ${toPersianDigits(turnHours)} ساعت وقت داری.`,
    })
  }
  // The app leaves out a notice that says the same as one a moment ago, so the title names the rounds.
  const rounds = joinParts(openRounds(duel).map(toPersianDigits), ' و ')
  send(server, duel, side, 'duel_turn', {
    title: `⚔️ نوبت توئه: دور ${rounds}`,
    body: `${firstName} بازی کرد؛ حالا تو جواب بده.`,
  })
}

export function tellResult(server: ApiServer, duel: Duel, side: DuelSide) {
  const { firstName } = playerOf(server, otherSide(duel, side), side)
  const titles = {
    win: `🏆 از ${firstName} بردی!`,
    lose: `دوئل رو ${firstName} برد`,
    draw: `🤝 با ${firstName} مساوی شدی`,
  }
  const result = resultOf(duel, side)
  // A declined or expired duel has no result, so its title only says that it was closed.
  const title = result ? titles[result] : `دوئلت با ${firstName} بسته شد`
  send(server, duel, side, 'duel_result', { title, body: 'امتیازها و سؤال‌ها رو ببین.' })
}
