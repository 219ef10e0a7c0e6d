import { createHash, randomBytes, timingSafeEqual } from 'node:crypto'
import type { Context } from 'hono'
import { deleteCookie, getCookie, setCookie } from 'hono/cookie'
import { dayMs } from '@/core/time/durations'
import { defineArea } from './area'
import type { Clock } from './clock'
import { Refusal } from './refusal'
import type { Account } from './state'

declare module './state' {
  interface Account {
    session: {
      /** How long an access token serves; counted at each call, so a change also reaches tokens already given. */
      access_seconds: number
      open: OpenSession[]
    }
  }
}

export type ClientKind = 'web' | 'native'

interface OpenSession {
  kind: ClientKind
  csrf: string
  access: { hash: string; at: number }[]
  refresh: { hash: string; until: number }
  /**
   * Hashes of native refresh tokens that still serve beside the newest, because an answer may be lost or overtaken:
   * first the token that was presented last, then the other successors that it was given.
   */
  spare?: string[]
  /** Refresh tokens that serve no more. */
  used: { hash: string; at: number }[]
}

/** The token fields of a session answer. */
export interface SessionTokens {
  access_token?: string
  refresh_token?: string
  token_type?: 'Bearer'
  access_expires_at?: string
  refresh_expires_at?: string
  csrf_token?: string
}

export interface Sessions {
  /** The student who makes this call; refuses the call when there is none or its CSRF token is wrong. */
  signedIn: (c: Context) => Account
  open: (c: Context, account: Account, kind: ClientKind) => SessionTokens
  /** Fresh tokens for the session that makes this call. */
  renew: (c: Context) => SessionTokens
  /** Fresh tokens for a refresh token, which in the native app serves until its successor has been used. */
  refresh: (c: Context, token?: string) => { account: Account; tokens: SessionTokens }
  /** The CSRF token of the session that makes this call, for the answer of a session check. */
  check: (c: Context) => SessionTokens
  close: (c: Context) => void
}

export const sessionArea = defineArea({
  name: 'session',
  sections: [],
  newAccount: () => ({ access_seconds: 900, open: [] }),
})

const refreshLifeMs = 60 * dayMs
/** A request with a replaced refresh token may still be on its way; later than this the token was stolen. */
const reuseGraceMs = 10_000
const accessCookie = 'velmor_access'
const refreshCookie = 'velmor_refresh'

const hashOf = (token: string) => createHash('sha256').update(token).digest('hex')
const sameText = (a: string, b: string) => timingSafeEqual(Buffer.from(hashOf(a)), Buffer.from(hashOf(b)))

const servingTokens = ({ spare = [], refresh }: OpenSession) => [...spare, refresh.hash]

export function createSessions(accounts: () => Account[], clock: Clock): Sessions {
  // A token begins with its account's id, so that finding its session takes no index.
  const newToken = (account: Account) => `${account.id}.${randomBytes(32).toString('base64url')}`
  const ownerOf = (token: string) => accounts().find(account => token.startsWith(`${account.id}.`))

  function find(c: Context) {
    const bearer = /^Bearer (.+)$/.exec(c.req.header('authorization') ?? '')?.[1]
    const kind: ClientKind = bearer ? 'native' : 'web'
    const token = bearer ?? getCookie(c, accessCookie)
    const account = token && ownerOf(token)
    if (!token || !account) throw new Refusal(401, 'AUTHENTICATION_REQUIRED')
    const hash = hashOf(token)
    const oldest = clock.now() - account.session.access_seconds * 1000
    const session = account.session.open.find(
      open => open.kind === kind && open.access.some(access => access.hash === hash && access.at > oldest),
    )
    if (!session) throw new Refusal(401, 'AUTHENTICATION_REQUIRED')
    checkCsrf(c, session)
    return { account, session }
  }

  function checkCsrf(c: Context, session: OpenSession) {
    if (session.kind === 'native' || ['GET', 'HEAD', 'OPTIONS'].includes(c.req.method)) return
    if (!sameText(c.req.header('x-csrf-token') ?? '', session.csrf)) throw new Refusal(403, 'CSRF_VALIDATION_FAILED')
  }

  function issue(c: Context, account: Account, session: OpenSession): SessionTokens {
    const now = clock.now()
    const lifeMs = account.session.access_seconds * 1000
    const access = newToken(account)
    // A browser keeps its refresh token: all its windows share the one cookie.
    const kept = session.kind === 'web' ? getCookie(c, refreshCookie) : undefined
    const refresh = kept && hashOf(kept) === session.refresh.hash ? kept : newToken(account)
    session.access = [...session.access.filter(old => old.at > now - lifeMs), { hash: hashOf(access), at: now }]
    session.refresh = { hash: hashOf(refresh), until: now + refreshLifeMs }
    session.spare = []
    if (session.kind === 'native') {
      return {
        access_token: access,
        refresh_token: refresh,
        token_type: 'Bearer',
        access_expires_at: clock.iso(now + lifeMs),
        refresh_expires_at: clock.iso(now + refreshLifeMs),
      }
    }
    const options = { httpOnly: true, sameSite: 'Strict', path: '/api/', maxAge: refreshLifeMs / 1000 } as const
    setCookie(c, accessCookie, access, options)
    setCookie(c, refreshCookie, refresh, options)
    return { csrf_token: session.csrf }
  }

  const end = (account: Account, session: OpenSession) => {
    account.session.open = account.session.open.filter(open => open !== session)
  }

  return {
    signedIn: c => find(c).account,
    open: (c, account, kind) => {
      const csrf = randomBytes(24).toString('base64url')
      const session: OpenSession = { kind, csrf, access: [], refresh: { hash: '', until: 0 }, used: [] }
      account.session.open = [...account.session.open.filter(old => old.refresh.until > clock.now()), session]
      return issue(c, account, session)
    },
    renew: c => {
      const { account, session } = find(c)
      const before = session.refresh.hash
      const tokens = issue(c, account, session)
      if (session.kind === 'native') session.spare = [before]
      return tokens
    },
    refresh: (c, given) => {
      const token = given ?? getCookie(c, refreshCookie) ?? ''
      const kind: ClientKind = given === undefined ? 'web' : 'native'
      const hash = hashOf(token)
      const now = clock.now()
      const account = ownerOf(token)
      const sessions = account?.session.open.filter(open => open.kind === kind) ?? []
      const session = sessions.find(open => servingTokens(open).includes(hash) && open.refresh.until > now)
      if (!account || !session) {
        const reused = sessions.find(open => open.used.some(used => used.hash === hash && used.at < now - reuseGraceMs))
        if (account && reused) end(account, reused)
        throw new Refusal(401, 'AUTHENTICATION_REQUIRED')
      }
      checkCsrf(c, session)
      const before = servingTokens(session)
      const isRepeat = session.spare?.[0] === hash
      const tokens = issue(c, account, session)
      if (kind === 'native') {
        session.spare = isRepeat ? [hash, ...before.slice(1).slice(-10)] : [hash]
        const retired = before.filter(old => !session.spare?.includes(old))
        session.used = [...session.used, ...retired.map(old => ({ hash: old, at: now }))].slice(-50)
      }
      return { account, tokens }
    },
    check: c => {
      const { session } = find(c)
      return session.kind === 'web' ? { csrf_token: session.csrf } : {}
    },
    close: c => {
      const { account, session } = find(c)
      end(account, session)
      deleteCookie(c, accessCookie, { path: '/api/' })
      deleteCookie(c, refreshCookie, { path: '/api/' })
    },
  }
}
