import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { officialBuySchema, officialListSchema } from './officialRecords'
import { podcastSchema, readCreateResult } from './podcastRecords'

const path = '/api/v1/podcasts'
const officialPath = '/api/v1/study/official-podcasts'
const pathOf = (id: string) => `${path}/${encodeURIComponent(id)}`
/** The lists show placeholders until they are answered. */
const promptly = { timeoutMs: 20_000 }

export interface PodcastRequest {
  /** The book's id in the catalogue. Without one the server goes by the chapter. */
  bookId: number | null
  topic: string
  /** One that the tutor has offered. */
  style: string
  chapterId: string | null
  goftarId: string | null
  music: boolean
  seconds: number
}

/** Charges for a podcast and starts to make it. The server charges once for each request id. */
export async function createPodcast(request: PodcastRequest, requestId: string) {
  const { bookId, chapterId, goftarId, ...rest } = request
  const body = { ...rest, book_id: bookId, chapter_id: chapterId, goftar_id: goftarId, request_id: requestId }
  return readCreateResult(await apiFetch(path, { method: 'POST', body }))
}

export const fetchPodcast = async (id: string, signal?: AbortSignal) =>
  podcastSchema.parse(await apiFetch(pathOf(id), { signal, ...promptly }))

const bookReplySchema = z.object({ podcasts: z.array(podcastSchema) })
const ownReplySchema = z.object({ podcasts: z.array(podcastSchema).default([]) })

export const fetchBookPodcasts = async (bookId: number, signal?: AbortSignal) =>
  bookReplySchema.parse(await apiFetch(`${path}?book_id=${bookId}`, { signal, ...promptly })).podcasts

export const fetchMyPodcasts = async (signal?: AbortSignal) =>
  ownReplySchema.parse(await apiFetch(path, { signal, ...promptly })).podcasts

export const retryPodcast = async (id: string) =>
  readCreateResult(await apiFetch(`${pathOf(id)}/retry`, { method: 'POST', body: {} }))

export const deletePodcast = (id: string) => apiFetch(pathOf(id), { method: 'DELETE' })

export const fetchOfficialPodcasts = async (signal?: AbortSignal) =>
  officialListSchema.parse(await apiFetch(officialPath, { signal, ...promptly }))

/** A podcast that is no longer offered is refused with the error code OFFICIAL_PODCAST_NOT_FOUND. */
export const buyOfficialPodcast = async (id: string) =>
  officialBuySchema.parse(await apiFetch(`${officialPath}/${encodeURIComponent(id)}/buy`, { method: 'POST', body: {} }))
