import { apiFetch } from '@/core/api/apiFetch'
import { trackListSchema, unlockReplySchema } from './trackRecords'

const listPath = '/api/v1/study/tracks'
/** For what shows a placeholder or locks a button until it is answered. */
const promptly = { timeoutMs: 20_000 }
const trackPath = (id: string, action: string) => `${listPath}/${encodeURIComponent(id)}/${action}`

export const fetchTrackList = async () => trackListSchema.parse(await apiFetch(listPath, promptly))

/** Pays for the track. A refusal has the error code AFARIN_INSUFFICIENT or FOCUS_TRACK_NOT_FOUND. */
export async function unlockFocusTrack(id: string) {
  const reply = await apiFetch(trackPath(id, 'unlock'), { method: 'POST', ...promptly })
  return { list: trackListSchema.parse(reply), balance: unlockReplySchema.parse(reply).balance }
}

export const reportTrackPlay = (id: string) => apiFetch(trackPath(id, 'play'), { method: 'POST' })

export const setTrackFavorite = (id: string, on: boolean) =>
  apiFetch(trackPath(id, 'favorite'), { method: on ? 'PUT' : 'DELETE' })
