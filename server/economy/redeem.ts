import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { redeemCode } from '../library/handouts'
import { findResource } from '../library/studentCatalog'

const refuse = (name: string, message: string) => new Refusal(422, name, { body: { detail: { message } } })

/** Gives what a code is for: velmor, or a handout. */
export function redeemAnyCode(server: ApiServer, student: Account, typed: string) {
  const code = typed.trim().toUpperCase()
  const { economy, library } = server.state

  if (Object.hasOwn(economy.charge_codes, code)) {
    const amount = economy.charge_codes[code]!.velmor
    if (!server.ledger.add(student, { source: 'redeem', label: 'کد شارژ', amount }, code)) {
      throw refuse('CODE_USED', 'این کد رو قبلاً استفاده کردی.')
    }
    return { amount, resource_id: null, resource_title: null }
  }

  const handoutCode = Object.hasOwn(library.codes, code) ? library.codes[code] : undefined
  const handout = handoutCode && findResource(server, student, handoutCode.resource)
  if (!handout) throw refuse('CODE_UNKNOWN', 'این کد رو نمی‌شناسیم؛ یه بار دیگه نگاهش کن.')
  if (handoutCode.used_by && handoutCode.used_by !== student.id) throw refuse('CODE_USED', 'این کد قبلاً استفاده شده.')
  redeemCode(server, student, handout.id, code)
  return { amount: 0, resource_id: handout.id, resource_title: handout.title }
}
