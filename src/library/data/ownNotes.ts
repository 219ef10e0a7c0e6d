import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query'
import { apiBaseUrl } from '@/core/api/apiBase'
import { ApiError } from '@/core/api/apiError'
import { apiFetch, authedFetch } from '@/core/api/apiFetch'
import { isRecord, readBody } from '@/core/api/readBody'
import { sendingMs } from '@/core/api/sendingTime'
import { timeoutSignal } from '@/core/api/timeoutSignal'
import { bookQuery, catalogQuery, quotaQuery } from './libraryQueries'
import { type OwnUploadResult, ownUploadResultSchema } from './libraryRecords'
import { deleteSavedFile } from './offlineFiles'

interface OwnNotes {
  title: string
  file: File
}

/** Adds a file of the student's own to a book. */
async function uploadOwnNotes(bookRef: string, notes: OwnNotes): Promise<OwnUploadResult> {
  const body = new FormData()
  body.append('title', notes.title)
  body.append('file', notes.file)
  const address = `${apiBaseUrl}/api/v1/library/books/${encodeURIComponent(bookRef)}/notes`
  const signal = timeoutSignal(60_000 + sendingMs(notes.file.size))
  const response = await authedFetch(address, { method: 'POST', body, signal })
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
    mutationFn: (notes: OwnNotes) => uploadOwnNotes(bookRef, notes),
    onSuccess: () => invalidateOwnFiles(cache, bookRef),
    // The file may have arrived although its answer was lost. The list must then show it, or it would be sent twice.
    onError: () => void invalidateOwnFiles(cache, bookRef),
    networkMode: 'always',
  })
}

export function useDeleteOwnResource(bookRef: string) {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: async (resourceId: string) => {
      await apiFetch(`/api/v1/library/resources/${encodeURIComponent(resourceId)}`, { method: 'DELETE' }).catch(
        error => {
          // The file is already gone if an earlier answer was lost, or if another device deleted it.
          if (!(error instanceof ApiError && error.status === 404)) throw error
        },
      )
      await deleteSavedFile(resourceId)
    },
    onSuccess: () => invalidateOwnFiles(cache, bookRef),
    networkMode: 'always',
  })
}

function invalidateOwnFiles(cache: QueryClient, bookRef: string) {
  return Promise.all(
    [catalogQuery.queryKey, bookQuery(bookRef).queryKey, quotaQuery.queryKey].map(queryKey =>
      cache.invalidateQueries({ queryKey }),
    ),
  )
}
