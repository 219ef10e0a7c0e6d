/*
 * Holds the sign-in state of the server and of each account, and joins the login and security
 * routes with those for the session itself. A login flow lives in the server state until a session
 * opens from it; what outlasts it, such as the password and the sign-up gift, sits on the account.
 * The session and refresh routes both answer through sessionAnswer, so the app reads one shape
 * from either.
 */
import { z } from 'zod'
import type { SignupGift } from '@/core/session/records'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import { invite } from '../economy/rules'
import { campaigns } from './campaigns'
import type { SentCode } from './codes'
import { type LoginFlow, loginRoutes } from './login'
import { securityRoutes } from './security'
import { sessionAnswer } from './sessionAnswer'
import { seedStudents } from './students'

declare module '../core/state' {
  interface ServerState {
    auth: {
      /**
       * By flow id. Starting a login clears out the expired ones, and a finished login deletes its
       * own.
       */
      flows: Record<string, LoginFlow>
      /** When something that is limited was done, by what and by whom. */
      tries: Record<string, number[]>
    }
  }
  interface Account {
    auth: {
      /**
       * Salt and hash as hashPassword joins them, or null while the student signs in by code.
       */
      password: string | null
      password_changed_at: number | null
      /**
       * Null until a code is asked for, and again once it has been used.
       */
      reauth_code: SentCode | null
      /** Until then the password may be changed without another code. */
      reauth_until: number
      /**
       * Set at sign-up, and only by a campaign that is not silent.
       */
      signup_gift: SignupGift | null
      /** Where the student came from, as the app told it. */
      source: Record<string, unknown> | null
    }
  }
}

export const authArea = defineArea({
  name: 'auth',
  sections: [],
  seed: () => ({ flows: {}, tries: {} }),
  newAccount: () => ({
    password: null,
    password_changed_at: null,
    reauth_code: null,
    reauth_until: 0,
    signup_gift: null,
    source: null,
  }),
  populate: seedStudents,
  routes: (routes, server) => {
    loginRoutes(routes, server)
    securityRoutes(routes, server)

    routes.get('/auth/session', c => {
      const tokens = server.sessions.check(c)
      return c.json(sessionAnswer(server.signedIn(c), tokens))
    })
    routes.post('/auth/refresh', async c => {
      const { refresh_token } = await readBody(c, z.object({ refresh_token: z.string().optional() }))
      const { account, tokens } = server.sessions.refresh(c, refresh_token)
      return c.json(sessionAnswer(account, tokens))
    })
    routes.post('/auth/logout', c => {
      server.sessions.close(c)
      return c.body(null, 204)
    })

    routes.get('/campaign-offers/:code', c => {
      const code = c.req.param('code')
      // Campaigns are looked up in small letters and invite codes in capitals, so either may be
      // typed in any case: MEHR_1405 finds mehr_1405. A campaign wins over an invite code spelled
      // the same.
      const campaign = campaigns.get(code.toLowerCase())
      if (campaign) return c.json({ kind: 'campaign', slug: code.toLowerCase(), ...campaign })
      const inviter = server.accounts.all().find(({ economy }) => economy.invite_code === code.toUpperCase())
      if (!inviter) throw new Refusal(404, 'NOT_FOUND')
      return c.json({
        kind: 'invite',
        slug: inviter.economy.invite_code,
        name: inviter.profile.first_name ?? 'یک دوست',
        sponsor: null,
        velmor: invite.invitee_velmor,
        afarin: 0,
        silent: false,
      })
    })
  },
})
