import { ApiError, isPassingStatus } from '@/core/api/apiError'
import { apiFetch } from '@/core/api/apiFetch'
import {
  afarinHistoryPageSchema,
  afarinSummarySchema,
  economyConfigSchema,
  inviteInfoSchema,
  inviteNewsSchema,
  inviteRedeemResultSchema,
  redeemResultSchema,
  shopCatalogSchema,
  walletSchema,
} from './economyRecords'

const post = (path: string, body: object, timeoutMs?: number) => apiFetch(path, { method: 'POST', body, timeoutMs })

/** For calls that the student waits for. They can be repeated without being charged twice. */
export const shortTimeoutMs = 20_000

/**
 * Returns true for a failure that doesn't say what the server decided: no answer, a temporary error, or an answer that
 * can't be read, such as a proxy's own page.
 */
export const isOutcomeUnknown = (error: unknown) =>
  !(error instanceof ApiError) || error.status === 0 || isPassingStatus(error.status)

export const fetchWallet = async (timeoutMs?: number) =>
  walletSchema.parse(await apiFetch('/api/v1/velmor/wallet', { timeoutMs }))

export const redeemCode = async (code: string) =>
  redeemResultSchema.parse(await post('/api/v1/velmor/redeem', { code }, shortTimeoutMs))

/** Takes velmor for afarin. The same request id is counted once. */
export const convertAfarin = async (velmor: number, requestId: string) =>
  walletSchema.parse(await post('/api/v1/velmor/convert', { velmor, request_id: requestId }, shortTimeoutMs))

export const fetchAfarin = async () => afarinSummarySchema.parse(await apiFetch('/api/v1/afarin'))

export type AfarinDirection = 'all' | 'in' | 'out'

export async function fetchAfarinHistory(cursor?: string | null, direction: AfarinDirection = 'all', limit = 30) {
  const query = new URLSearchParams({ limit: String(limit) })
  if (cursor) query.set('cursor', cursor)
  if (direction !== 'all') query.set('direction', direction)
  return afarinHistoryPageSchema.parse(await apiFetch(`/api/v1/afarin/history?${query}`, { timeoutMs: shortTimeoutMs }))
}

export const fetchEconomy = async () => economyConfigSchema.parse(await apiFetch('/api/v1/economy'))

export const fetchInvite = async () => inviteInfoSchema.parse(await apiFetch('/api/v1/invite'))

export const redeemInviteCode = async (code: string) =>
  inviteRedeemResultSchema.parse(await post('/api/v1/invite/redeem', { code }))

export const fetchInviteNews = async () => inviteNewsSchema.parse(await apiFetch('/api/v1/invite/news'))

export async function markInviteNewsSeen(ids: string[]) {
  await post('/api/v1/invite/news/seen', { ids })
}

export const fetchStudyShop = async () => shopCatalogSchema.parse(await apiFetch('/api/v1/study/shop'))

export const purchaseShopItems = async (items: string[]) =>
  shopCatalogSchema.parse(await post('/api/v1/study/shop/purchase', { items }, shortTimeoutMs))
