import { apiBaseUrl } from '@/core/api/apiBase'
import { describeError } from '@/core/api/apiError'
import { apiFetch } from '@/core/api/apiFetch'
import {
  catalogBookSchema,
  catalogListSchema,
  handoutListSchema,
  libraryQuotaSchema,
  signedLinkSchema,
  unlockResultSchema,
} from './libraryRecords'

export const resourcePath = (id: string, action: string) =>
  `/api/v1/library/resources/${encodeURIComponent(id)}/${action}`

/** On a slow line this long list takes half a minute. */
export const fetchCatalogBooks = () =>
  apiFetch('/api/v1/library/books').then(body => catalogListSchema.parse(body).books)

export const fetchCatalogBook = (ref: string) =>
  apiFetch(`/api/v1/library/books/${encodeURIComponent(ref)}`).then(body => catalogBookSchema.parse(body))

export const fetchHandouts = () =>
  apiFetch('/api/v1/library/handouts', { timeoutMs: 15_000 }).then(body => handoutListSchema.parse(body).handouts)

export const fetchLibraryQuota = () => apiFetch('/api/v1/library/quota').then(body => libraryQuotaSchema.parse(body))

/** Pays for a handout, once and for good. */
export const unlockHandout = (id: string) =>
  apiFetch(resourcePath(id, 'unlock'), { method: 'POST' }).then(body => unlockResultSchema.parse(body))

export const redeemHandoutCode = (id: string, code: string) =>
  apiFetch(resourcePath(id, 'redeem'), { method: 'POST', body: { code: code.trim() } }).then(body =>
    unlockResultSchema.parse(body),
  )

interface ResourceLink {
  url: string
  /** 0 when the server's date cannot be read. */
  expiresAt: number
}

/** An address that works for a while without a session, as players and other apps need it. */
export async function fetchResourceLink(id: string): Promise<ResourceLink> {
  const { url, expires_at } = signedLinkSchema.parse(await apiFetch(resourcePath(id, 'link'), { timeoutMs: 15_000 }))
  return { url: apiBaseUrl + url, expiresAt: Date.parse(expires_at) || 0 }
}

export const describeLibraryError = (error: unknown) =>
  describeError(error, 'باز نشد؛ اینترنت رو چک کن و دوباره امتحان کن.')
