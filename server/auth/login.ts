/*
 * Signs a student in by mobile number, in two steps tied together by a flow id. Starting a login
 * stores a flow and says whether a password or a code comes next; the code or password route then
 * checks the proof and hands over to finish, which uses up the flow and opens a session. A number
 * without an account is signed up only at that point, so starting a login creates no account. The
 * campaign and source wait in the flow until then.
 */
import { randomBytes } from 'node:crypto'
import type { Context } from 'hono'
import { z } from 'zod'
import { settings } from '@/core/settings'
import type { Routes } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { ClientKind } from '../core/session'
import { campaigns } from './campaigns'
import { checkCode, type SentCode, sendCode } from './codes'
import { checkPassword } from './password'
import { sessionAnswer } from './sessionAnswer'

/** A sign-in under way; it serves one sign-in of its number. */
export interface LoginFlow {
  mobile: string
  kind: ClientKind
  /**
   * Kept as the app sent it; signUp puts it in small letters for the lookup.
   */
  campaign: string | null
  source: Record<string, unknown> | null
  expires_at: number
  /**
   * Null while the flow waits for a password and no code has been asked for.
   */
  code: SentCode | null
}

/**
 * Thirty minutes from the start of the login. Asking for a new code does not extend it.
 */
const flowLifeMs = 1_800_000

/**
 * A campaign or source that does not fit turns into null, so it never stops a sign-in. A malformed
 * number does.
 */
const startSchema = z.object({
  mobile: z.string().regex(/^09\d{9}$/),
  client_kind: z.enum(['web', 'native']),
  platform: z.string().optional(),
  campaign: z.string().max(64).nullable().catch(null).default(null),
  source: z.record(z.string(), z.unknown()).nullable().catch(null).default(null),
})
const flowSchema = z.object({ flow_id: z.string() })

/** The numbers ending so show how a code comes through the Bale messenger: as well as the SMS, or in place of it. */
function deliveryFor(mobile: string) {
  if (mobile.endsWith('88')) return { otp_sent: true, bale_delivery: 'sent', bale_login_url: null }
  if (mobile.endsWith('99'))
    return { otp_sent: false, bale_delivery: 'link_required', bale_login_url: settings.baleLink }
  return { otp_sent: true, bale_delivery: 'unavailable', bale_login_url: null }
}

export function loginRoutes(routes: Routes, server: ApiServer) {
  const { clock } = server

  function findFlow(id: string) {
    const { flows } = server.state.auth
    // The id comes from the caller, so only own keys count. A plain lookup of "constructor" would
    // find what every object inherits.
    const flow = Object.hasOwn(flows, id) ? flows[id] : undefined
    if (!flow || flow.expires_at <= clock.now()) throw new Refusal(401, 'INVALID_LOGIN_FLOW')
    return flow
  }

  function finish(c: Context, id: string, flow: LoginFlow) {
    // Deleted before the session opens, so that a flow serves only once.
    delete server.state.auth.flows[id]
    const account = server.accounts.byMobile(flow.mobile) ?? signUp(server, flow)
    return c.json(sessionAnswer(account, server.sessions.open(c, account, flow.kind)))
  }

  routes.post('/auth/login/start', async c => {
    const { mobile, client_kind, campaign, source } = await readBody(c, startSchema, 'INVALID_MOBILE')
    const { flows } = server.state.auth
    // Abandoned flows are never finished, so without this sweep they would pile up in the state.
    for (const [id, old] of Object.entries(flows)) if (old.expires_at <= clock.now()) delete flows[id]

    // Needed before the code is sent, because the code is hashed together with this id.
    const id = randomBytes(24).toString('base64url')
    const withPassword = Boolean(server.accounts.byMobile(mobile)?.auth.password)
    const flow = {
      mobile,
      kind: client_kind,
      campaign,
      source,
      expires_at: clock.now() + flowLifeMs,
      code: withPassword ? null : sendCode(server, mobile, id),
    }
    flows[id] = flow
    return c.json({
      flow_id: id,
      next_step: withPassword ? 'password' : 'otp',
      expires_at: clock.iso(flow.expires_at),
      ...(withPassword ? { otp_sent: false, bale_delivery: null, bale_login_url: null } : deliveryFor(mobile)),
    })
  })

  routes.post('/auth/login/otp/request', async c => {
    const { flow_id } = await readBody(c, flowSchema)
    const flow = findFlow(flow_id)
    // The new code replaces the old one and starts with no tries counted. A number with a password
    // can also ask for a code here, and then sign in with it.
    flow.code = sendCode(server, flow.mobile, flow_id)
    return c.json({ status: 'accepted', expires_at: clock.iso(flow.code.expires_at), ...deliveryFor(flow.mobile) })
  })

  routes.post('/auth/login/otp/verify', async c => {
    const { flow_id, code } = await readBody(c, flowSchema.extend({ code: z.string() }), 'INVALID_OTP')
    const flow = findFlow(flow_id)
    // A flow that began with a password has no code until one is requested.
    if (!flow.code) throw new Refusal(401, 'OTP_EXPIRED')
    checkCode(server, flow.code, flow_id, code, 401)
    return finish(c, flow_id, flow)
  })

  routes.post('/auth/login/password', async c => {
    const { flow_id, password } = await readBody(c, flowSchema.extend({ password: z.string() }))
    const flow = findFlow(flow_id)
    const account = server.accounts.byMobile(flow.mobile)
    if (!account) throw new Refusal(401, 'INVALID_CREDENTIALS')
    // Hashing takes a while, and other calls may run during this wait.
    await checkPassword(server, account, password, 401)
    // Another call may have used the flow up meanwhile.
    findFlow(flow_id)
    return finish(c, flow_id, flow)
  })
}

function signUp(server: ApiServer, { mobile, campaign, source }: LoginFlow) {
  const account = server.accounts.create(mobile)
  account.auth.source = source
  const code = campaign?.toLowerCase() ?? ''
  const offer = campaigns.get(code)
  if (offer) {
    // The gift is the offer without its silent flag, which stays on the server.
    const { silent, ...gift } = offer
    const label = gift.name
    // Amounts of zero are not booked: mehr_1405 grants 20 velmor and 100 afarin, while poster-1
    // grants neither.
    if (gift.velmor) server.ledger.grant(account, 'campaign', code, { currency: 'velmor', amount: gift.velmor, label })
    if (gift.afarin) server.ledger.grant(account, 'campaign', code, { amount: gift.afarin, label })
    // A silent campaign still grants what it holds, but leaves nothing for the app to announce.
    if (!silent) account.auth.signup_gift = gift
  }
  return account
}
