import { startOfTehranDay } from '@/core/time/tehranDays'
import type { CheerInbox, CheerResult } from '@/study/room/data/cheerInbox'
import { type CheerKind, cheerTable, isSpecialCheer, type SpecialCheerKind } from '@/study/room/data/cheers'
import { Refusal, refuse } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { sendLiveNotice } from '../notices/sendLiveNotice'
import { cheerCounts } from './cheerCounts'
import { accountOfPresence, hasHidden, isPublic, isShownTo, personOf, presenceIdOf, studentsSeenBy } from './people'

export const specialCheers: { kind: SpecialCheerKind; price: number }[] = [
  { kind: 'bravo', price: 10 },
  { kind: 'rocket', price: 20 },
  { kind: 'brain', price: 30 },
  { kind: 'crown', price: 50 },
]

const inboxLength = 50

/** What the student has already given somebody today. */
export function cheersGiven({ clock, state }: ApiServer, sender: Account, presence_id: string): CheerKind[] {
  const today = startOfTehranDay(clock.now())
  return state.room.cheers
    .filter(({ from, to, at }) => from === sender.id && to === presence_id && at >= today)
    .map(({ kind }) => kind)
}

/** Cheers somebody. The same cheer sent again, after a lost answer, gives the same answer and costs nothing more. */
export function sendCheer(server: ApiServer, sender: Account, presence_id: string, kind: CheerKind): CheerResult {
  const { clock, ledger, state } = server
  const price = specialCheers.find(special => special.kind === kind)?.price ?? 0
  const given = cheersGiven(server, sender, presence_id)
  if (!given.includes(kind)) {
    refuseCheer(server, sender, presence_id, kind, given)
    if (price) {
      const event = `${startOfTehranDay(clock.now())} ${presence_id} ${kind}`
      const what = { rule: 'cheer', label: `تشویق «${cheerTable[kind].label}»`, price }
      if (!ledger.spend(sender, what, event)) {
        throw refuse(409, 'AFARIN_INSUFFICIENT', 'آفرینت به این تشویق نمی‌رسه.')
      }
    }
    state.room.cheers.push({ from: sender.id, to: presence_id, kind, at: clock.now(), seen: false })
    tellReceiver(server, sender, presence_id, kind)
  }
  return {
    kind,
    cheers: cheerCounts(server, presence_id),
    price,
    afarin_balance: price ? ledger.settle(sender).afarin : null,
  }
}

function refuseCheer(server: ApiServer, sender: Account, presence_id: string, kind: CheerKind, given: CheerKind[]) {
  const receiver = studentsSeenBy(server, sender).find(student => student.presence_id === presence_id)
  if (!receiver) throw new Refusal(404, 'PERSON_NOT_FOUND')
  if (receiver.is_self) throw new Refusal(422, 'OWN_CARD')
  if (!isPublic(sender)) throw refuse(403, 'SENDER_HIDDEN', 'برای انرژی دادن، خودت باید تو جمع باشی')
  if (!isSpecialCheer(kind) && given.some(other => !isSpecialCheer(other))) {
    throw refuse(409, 'CHEERED_TODAY', 'سهم امروزت تموم شد؛ فردا دوباره')
  }
}

function tellReceiver(server: ApiServer, sender: Account, presence_id: string, kind: CheerKind) {
  const receiver = accountOfPresence(server, presence_id)
  if (!receiver || hasHidden(receiver, presenceIdOf(server, sender))) return
  sendLiveNotice(server, receiver, {
    kind: 'cheer',
    title: `${personOf(server, sender).first_name} بهت انرژی داد`,
    body: `${cheerTable[kind].emoji} ${cheerTable[kind].label}`,
    url: '#/study/crowd',
    tag: null,
  })
}

const cheersTo = (server: ApiServer, student: Account) => {
  const presence_id = presenceIdOf(server, student)
  return server.state.room.cheers.filter(({ to }) => to === presence_id)
}

/** Returns the student's cheers, the newest first, without those of senders who are out of the student's sight. */
export function cheerInbox(server: ApiServer, student: Account): CheerInbox {
  const items = cheersTo(server, student).flatMap(({ from, kind, at, seen }) => {
    const sender = server.accounts.byId(from)
    if (!sender || !isShownTo(server, student, sender)) return []
    const { first_name, avatar } = personOf(server, sender)
    return { kind, first_name, avatar, at: server.clock.iso(at), seen }
  })
  const latest = items.reverse().slice(0, inboxLength)
  return { items: latest, unseen: latest.filter(({ seen }) => !seen).length }
}

export function markCheersSeen(server: ApiServer, student: Account) {
  for (const cheer of cheersTo(server, student)) cheer.seen = true
}
