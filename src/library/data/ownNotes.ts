import { useMutation, useQueryClient } from '@tanstack/react-query'
import { isNativePlatform } from '@/core/android/platform'
import { apiBaseUrl } from '@/core/api/apiBase'
import { apiFetch } from '@/core/api/apiFetch'
import { readCsrfToken } from '@/core/api/csrfToken'
import { isRecord, readBody } from '@/core/api/readBody'
import { getAccessToken } from '@/core/session/session'
import { invalidateOwnFiles } from './libraryQueries'
import { type OwnUploadResult, ownUploadResultSchema } from './libraryRecords'
import { deleteSavedFile } from './offlineFiles'

export interface OwnNotes {
  title: string
  file: File
  /** The authorisation header, where there are no cookies. */
  authorization?: string
}

/** Adds a file of the student's own to a book. */
export async function uploadOwnNotes(bookRef: string, notes: OwnNotes): Promise<OwnUploadResult> {
  const body = new FormData()
  body.append('title', notes.title)
  body.append('file', notes.file)
  const csrfToken = isNativePlatform() ? null : readCsrfToken()
  const response = await fetch(`${apiBaseUrl}/api/v1/library/books/${encodeURIComponent(bookRef)}/notes`, {
    method: 'POST',
    headers: {
      ...(notes.authorization && { Authorization: notes.authorization }),
      ...(csrfToken && { 'X-CSRF-Token': csrfToken }),
    },
    credentials: 'include',
    body,
  })
  const answer = await readBody(response)
  if (!response.ok) {
    const detail = isRecord(answer) && 'detail' in answer ? String(answer.detail) : null
    throw new Error(detail ?? `upload failed with ${response.status}`)
  }
  return ownUploadResultSchema.parse(answer)
}

export function useUploadOwnNotes(bookRef: string) {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: (notes: Pick<OwnNotes, 'title' | 'file'>) => {
      const token = isNativePlatform() ? getAccessToken() : null
      return uploadOwnNotes(bookRef, { ...notes, ...(token && { authorization: `Bearer ${token}` }) })
    },
    onSuccess: () => invalidateOwnFiles(cache, bookRef),
    networkMode: 'always',
  })
}

export function useDeleteOwnResource(bookRef: string) {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: async (resourceId: string) => {
      await apiFetch(`/api/v1/library/resources/${encodeURIComponent(resourceId)}`, { method: 'DELETE' })
      await deleteSavedFile(resourceId)
    },
    onSuccess: () => invalidateOwnFiles(cache, bookRef),
    networkMode: 'always',
  })
}
