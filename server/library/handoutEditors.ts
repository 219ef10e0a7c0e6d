import { createHash, randomBytes, randomUUID } from 'node:crypto'
import { z } from 'zod'
import { dayMs } from '@/core/time/durations'
import type { HandoutAiToken, NewHandoutAiToken } from '@/library/connect/handoutAiApi'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'

declare module '../core/state' {
  interface Account {
    handout_editors: { tokens: EditorToken[] }
  }
}

interface EditorToken {
  id: string
  label: string
  /** The token itself is given once and is not kept. */
  hash: string
  created_at: number
  last_used_at: number | null
  expires_at: number
}

const lifetimeMs = 90 * dayMs
const path = '/me/handout-ai/tokens'
const newTokenSchema = z.object({ label: z.string().trim().min(1).max(240) })

/** The tokens that connect outside handout editors to a student's account. */
export const handoutEditorsArea = defineArea({
  name: 'handout_editors',
  sections: [],
  newAccount: () => ({ tokens: [] }),
  routes: (routes, server) => {
    const { clock } = server

    routes.get(path, c => {
      const tokens = server.signedIn(c).handout_editors.tokens.map(
        (token): HandoutAiToken => ({
          id: token.id,
          label: token.label,
          createdAt: clock.iso(token.created_at),
          lastUsedAt: token.last_used_at === null ? null : clock.iso(token.last_used_at),
          expiresAt: clock.iso(token.expires_at),
          expired: token.expires_at <= clock.now(),
        }),
      )
      return c.json({ tokens })
    })

    routes.post(path, async c => {
      const student = server.signedIn(c)
      const { label } = await readBody(c, newTokenSchema)
      const token = randomBytes(32).toString('base64url')
      const stored: EditorToken = {
        id: randomUUID(),
        label,
        hash: createHash('sha256').update(token).digest('hex'),
        created_at: clock.now(),
        last_used_at: null,
        expires_at: clock.now() + lifetimeMs,
      }
      student.handout_editors.tokens.unshift(stored)
      const made: NewHandoutAiToken = { token, id: stored.id, expiresAt: clock.iso(stored.expires_at) }
      return c.json(made, 200, { 'Cache-Control': 'no-store' })
    })

    routes.delete(path, c => {
      server.signedIn(c).handout_editors.tokens = []
      return c.body(null, 204)
    })

    // A token that is already gone is no error, so that a call whose answer was lost can be repeated.
    routes.delete(`${path}/:id`, c => {
      const editors = server.signedIn(c).handout_editors
      editors.tokens = editors.tokens.filter(token => token.id !== c.req.param('id'))
      return c.body(null, 204)
    })
  },
})
