import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'

// The tokens with which an outside handout editor asks the tutor on the student's account. Unlike the rest of the API,
// these calls use camelCase.

const newHandoutAiTokenSchema = z.object({ token: z.string(), id: z.string(), expiresAt: z.string() })
export type NewHandoutAiToken = z.output<typeof newHandoutAiTokenSchema>

const tokenSchema = z.object({
  id: z.string(),
  label: z.string(),
  createdAt: z.string(),
  lastUsedAt: z.string().nullable(),
  expiresAt: z.string(),
  expired: z.boolean(),
})
export type HandoutAiToken = z.output<typeof tokenSchema>

const tokenListSchema = z.object({ tokens: z.array(tokenSchema) })

const path = '/api/v1/me/handout-ai/tokens'

export const createHandoutAiToken = (label: string) =>
  apiFetch(path, { method: 'POST', body: { label } }).then(body => newHandoutAiTokenSchema.parse(body))

export const listHandoutAiTokens = () => apiFetch(path).then(body => tokenListSchema.parse(body))

export const revokeHandoutAiToken = (id: string) => apiFetch(`${path}/${encodeURIComponent(id)}`, { method: 'DELETE' })

export const revokeAllHandoutAiTokens = () => apiFetch(path, { method: 'DELETE' })
