import type { UnlockResult } from '@/library/data/libraryRecords'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { findResource } from './studentCatalog'

const unlocked = (spent = 0): UnlockResult => ({ status: 'unlocked', spent, needed: 0 })

function findHandout(server: ApiServer, student: Account, id: string) {
  const resource = findResource(server, student, id)
  if (!resource?.handout) throw new Refusal(404, 'NOT_FOUND')
  return { price: resource.handout.price_velmor, locked: resource.locked }
}

function open(server: ApiServer, student: Account, id: string) {
  student.library.unlocked.push(id)
  server.pulse.raise(student, 'catalog')
}

/** Takes the price, once. */
export function unlockHandout(server: ApiServer, student: Account, id: string): UnlockResult {
  const { price, locked } = findHandout(server, student, id)
  if (!locked) return unlocked()
  const charged = server.ledger.charge(student, { action: 'handout', price }, id)
  if (!charged) return { status: 'velmor_out', spent: 0, needed: price }
  open(server, student, id)
  return unlocked(charged.repeated ? 0 : charged.amount)
}

/** Each code serves one student once. Sent again by the same one, after a lost answer, it is right again. */
export function redeemCode(server: ApiServer, student: Account, id: string, given: string): UnlockResult {
  const { locked } = findHandout(server, student, id)
  const { codes } = server.state.library
  const key = given.trim().toUpperCase()
  const code = Object.hasOwn(codes, key) ? codes[key] : undefined
  const refuse = (name: string, detail: string) => new Refusal(422, name, { body: { detail } })
  if (code?.resource !== id) throw refuse('CODE_UNKNOWN', 'این کد برای این جزوه نیست؛ یه بار دیگه نگاهش کن.')
  if (code.used_by && code.used_by !== student.id) throw refuse('CODE_USED', 'این کد قبلاً استفاده شده.')
  if (locked) {
    code.used_by = student.id
    open(server, student, id)
  }
  return unlocked()
}
