/*
 * Hashes passwords with scrypt, checks them against the kept hash, and decides which new ones are
 * acceptable. The kept text carries its own salt, so checking needs nothing else.
 */
import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { foldDigits } from '@/core/format/foldDigits'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { limitTries } from './codes'

/**
 * The types are spelled out to choose the form of scrypt without options: password, salt, length
 * and the derived key.
 */
const derive = promisify<string, Buffer, number, Buffer>(scrypt)

export async function hashPassword(password: string) {
  const salt = randomBytes(16)
  // A dot never occurs in base64url, so it parts salt and hash without doubt.
  return `${salt.toString('base64url')}.${(await derive(password, salt, 64)).toString('base64url')}`
}

async function isPassword(password: string, kept: string) {
  const [salt, hash] = kept.split('.').map(part => Buffer.from(part, 'base64url')) as [Buffer, Buffer]
  // The length must stay the same as in hashPassword, as timingSafeEqual throws on buffers of
  // different lengths.
  return timingSafeEqual(await derive(password, salt, 64), hash)
}

/** Refuses a wrong password, and any password after too many wrong ones. */
export async function checkPassword(server: ApiServer, { auth, mobile }: Account, password: string, status: 401 | 403) {
  const key = `password:${mobile}`
  // Counted before the slow hash, so calls made at the same time count too. A right password
  // clears the count below.
  limitTries(server, key, 10)
  if (!auth.password || !(await isPassword(password, auth.password))) throw new Refusal(status, 'INVALID_CREDENTIALS')
  delete server.state.auth.tries[key]
}

const common = new Set(['password', 'qwertyuiop', 'asdfghjkl', 'iloveyou', 'football', 'password1', 'qwerty123'])

/** Refuses a password that is easily guessed. */
export function checkNewPassword(password: string, mobile: string) {
  const plain = foldDigits(password.normalize('NFKC'))
  const refuse = (code: string) => {
    throw new Refusal(422, code)
  }
  if (password.length < 8 || password.length > 128) refuse('PASSWORD_LENGTH_INVALID')
  if (/\p{Cc}/u.test(password)) refuse('PASSWORD_INVALID_CHARACTERS')
  // Compared without the leading zero, so that the number is also found behind a country code.
  if (plain.includes(mobile.slice(1))) refuse('PASSWORD_CONTAINS_MOBILE')
  if (common.has(plain.toLowerCase()) || isRun(plain)) refuse('PASSWORD_TOO_COMMON')
}

/** One sign repeated, or signs that follow each other: 11111111, 12345678, hgfedcba. */
function isRun(text: string) {
  // Collects the distances between neighbouring signs: 12345678 gives only 1, hgfedcba only -1 and
  // 11111111 only 0. Two different distances mean it is no run.
  const steps = new Set([...text].slice(1).map((sign, index) => sign.charCodeAt(0) - text.charCodeAt(index)))
  return steps.size === 1 && Math.abs([...steps][0] ?? 0) <= 1
}
