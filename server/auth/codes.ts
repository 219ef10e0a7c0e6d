import { createHash, randomInt, timingSafeEqual } from 'node:crypto'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'

/** A code that was sent; only its hash is kept. */
export interface SentCode {
  hash: string
  expires_at: number
  tries: number
}

const codeLifeMs = 180_000
const mostTries = 5

const hashOf = (purpose: string, code: string) => createHash('sha256').update(`${purpose}:${code}`).digest('hex')

/** Sends a fresh code to a number. The purpose, such as the flow's id, binds the code to what it opens. */
export function sendCode(server: ApiServer, mobile: string, purpose: string): SentCode {
  limitTries(server, `code:${mobile}`, 20, 'OTP_RATE_LIMITED')
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  server.codes.set(mobile, code)
  server.log(`Sign-in code for ${mobile}: ${code}`)
  return { hash: hashOf(purpose, code), expires_at: server.clock.now() + codeLifeMs, tries: 0 }
}

/** Refuses a wrong code, and any code once the sent one is too old or was guessed at too often. */
export function checkCode(server: ApiServer, sent: SentCode, purpose: string, code: string, status: 400 | 401) {
  if (server.clock.now() >= sent.expires_at || sent.tries >= mostTries) throw new Refusal(status, 'OTP_EXPIRED')
  sent.tries += 1
  if (!timingSafeEqual(Buffer.from(hashOf(purpose, code)), Buffer.from(sent.hash))) {
    throw new Refusal(status, 'INVALID_OTP')
  }
}

const limitWindowMs = 600_000

/** Allows something so many times in ten minutes. */
export function limitTries(server: ApiServer, key: string, most: number, code = 'RATE_LIMITED') {
  const { tries } = server.state.auth
  const now = server.clock.now()
  const recent = (tries[key] ?? []).filter(at => at > now - limitWindowMs)
  if (recent.length >= most) {
    const first = recent[0] ?? now
    throw new Refusal(429, code, { retryAfterSeconds: Math.ceil((first + limitWindowMs - now) / 1000) })
  }
  tries[key] = [...recent, now]
}
