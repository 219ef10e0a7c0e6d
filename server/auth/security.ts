/*
 * Lets a signed-in student see whether a password is set, and set, change or remove it. Each
 * change first passes checkOwner, which takes either a recently checked code or the current
 * password. The two reauth routes send and check that code, and share their state with checkOwner
 * through the account. After a change the session is renewed and sent back as a sign-in would send
 * it.
 */
import { z } from 'zod'
import type { Routes } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { checkCode, sendCode } from './codes'
import { checkNewPassword, checkPassword, hashPassword } from './password'
import { sessionAnswer } from './sessionAnswer'

/**
 * Ten minutes, counted from the moment the code was checked.
 */
const reauthLifeMs = 600_000

const changeSchema = z.object({ current_password: z.string().optional() })

export function securityRoutes(routes: Routes, server: ApiServer) {
  const { clock } = server

  /** The password changes hands only with the old one or a fresh code. */
  async function checkOwner(account: Account, current?: string) {
    if (account.auth.reauth_until > clock.now()) return
    // An account without a password has nothing to compare with, so its first password takes a
    // code.
    if (!current || !account.auth.password) throw new Refusal(403, 'REAUTHENTICATION_REQUIRED')
    await checkPassword(server, account, current, 403)
  }

  function setPassword(account: Account, password: string | null) {
    // Removing a password moves this time as well, so changed_at can be set while enabled is
    // false.
    Object.assign(account.auth, { password, password_changed_at: clock.now() })
  }

  routes.get('/me/security/password', c => {
    const { password, password_changed_at: at } = server.signedIn(c).auth
    return c.json({ enabled: password !== null, changed_at: at === null ? null : clock.iso(at) })
  })

  routes.put('/me/security/password', async c => {
    const student = server.signedIn(c)
    const body = await readBody(c, changeSchema.extend({ new_password: z.string() }), 'INVALID_PASSWORD')
    await checkOwner(student, body.current_password)
    // Throws before anything is stored, so a refused password leaves the old one and the session
    // as they were.
    checkNewPassword(body.new_password, student.mobile)
    setPassword(student, await hashPassword(body.new_password))
    return c.json(sessionAnswer(student, server.sessions.renew(c)))
  })

  routes.delete('/me/security/password', async c => {
    const student = server.signedIn(c)
    await checkOwner(student, (await readBody(c, changeSchema)).current_password)
    setPassword(student, null)
    return c.json(sessionAnswer(student, server.sessions.renew(c)))
  })

  routes.post('/auth/reauth/otp/request', c => {
    const { auth, id, mobile } = server.signedIn(c)
    // The account's id is hashed in with the code, whereas login codes use their flow's id, so
    // neither opens the other. A new request replaces the code before it.
    auth.reauth_code = sendCode(server, mobile, id)
    return c.json({ expires_at: clock.iso(auth.reauth_code.expires_at) })
  })

  routes.post('/auth/reauth/otp/verify', async c => {
    const { auth, id } = server.signedIn(c)
    const { code } = await readBody(c, z.object({ code: z.string() }), 'INVALID_OTP')
    // Also the case after a code has been used: the next check needs a new request.
    if (!auth.reauth_code) throw new Refusal(400, 'OTP_EXPIRED')
    checkCode(server, auth.reauth_code, id, code, 400)
    // Cleared only after checkCode has let it pass; a wrong code stays in place with its try
    // counted.
    auth.reauth_code = null
    auth.reauth_until = clock.now() + reauthLifeMs
    return c.json({ expires_at: clock.iso(auth.reauth_until) })
  })
}
