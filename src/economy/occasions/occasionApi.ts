import { ApiError } from '@/core/api/apiError'
import { apiFetch } from '@/core/api/apiFetch'
import { isRecord } from '@/core/api/readBody'
import { guestGiftSchema, occasionClaimResultSchema, occasionMeSchema } from './occasionRecords'

export const fetchMyOccasion = async () => occasionMeSchema.parse(await apiFetch('/api/v1/me/occasion'))

export const fetchPublicOccasion = async () =>
  occasionMeSchema.parse(await apiFetch('/api/v1/occasions/current', { auth: 'public' }))

export async function claimOccasion(slug: string, token: string | null = null, src: string | null = null) {
  const path = `/api/v1/me/occasion/${encodeURIComponent(slug)}/claim`
  // The student waits before a closed chest. The server gives the gift once, however often it is asked.
  const options = { method: 'POST', body: { token, src }, timeoutMs: 20_000 }
  return occasionClaimResultSchema.parse(await apiFetch(path, options))
}

export async function requestGuestGift(slug: string, src: string | null) {
  const path = `/api/v1/occasions/${encodeURIComponent(slug)}/guest-gift`
  return guestGiftSchema.parse(await apiFetch(path, { method: 'POST', auth: 'public', body: { src } }))
}

/** Returns true if a claim was refused for good, so that sending it again is pointless. */
export function isOccasionGone(failure: unknown) {
  if (!(failure instanceof ApiError) || !isRecord(failure.body) || !isRecord(failure.body.error)) return false
  const { code } = failure.body.error
  return code === 'OCCASION_OVER' || code === 'OCCASION_NOT_FOUND'
}
