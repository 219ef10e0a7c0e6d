import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query'
import { apiBaseUrl } from '@/core/api/apiBase'
import { ApiError, errorTextForStatus, hasPersianText } from '@/core/api/apiError'
import { apiFetch, authedFetch } from '@/core/api/apiFetch'
import { isRecord, readBody } from '@/core/api/readBody'
import { sendingMs } from '@/core/api/sendingTime'
import { timeoutSignal } from '@/core/api/timeoutSignal'
import { texts } from '@/core/records/fields'
import { readStored, removeStored, writeStored } from '@/core/storage/localStore'
import { fetchCatalogBook } from './libraryApi'
import { bookQuery, catalogQuery, quotaQuery } from './libraryQueries'
import { type CatalogBook, type OwnUploadResult, ownUploadResultSchema } from './libraryRecords'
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
    // A proxy refuses a large file in English or without a word, and to try again would be in vain.
    if (response.status === 413 && !hasPersianText(detail)) throw new Error(errorTextForStatus(413))
    throw new Error(detail ?? `upload failed with ${response.status}`)
  }
  return ownUploadResultSchema.parse(answer)
}

const ownFilesOf = (book: CatalogBook | undefined) => book?.resources.filter(resource => resource.own) ?? []

/**
 * Uploads the file, unless an earlier try has succeeded although its answer was lost. The ids of the files that the book
 * had before that try are stored, because the page may have been closed since.
 */
async function uploadOnce(cache: QueryClient, bookRef: string, notes: OwnNotes) {
  const key = `study.own-upload.${bookRef}`
  const before = readStored(key, texts)
  if (before) {
    const files = ownFilesOf(await fetchCatalogBook(bookRef))
    // The student may have chosen another file or name since, and only its size tells a file by what is in it.
    const arrived = files.find(({ id, byte_size }) => !before.includes(id) && byte_size === notes.file.size)
    if (arrived) {
      removeStored(key)
      return { resource: arrived }
    }
  } else {
    const known = ownFilesOf(cache.getQueryData(bookQuery(bookRef).queryKey))
    writeStored(
      key,
      known.map(({ id }) => id),
    )
  }
  const result = await uploadOwnNotes(bookRef, notes)
  removeStored(key)
  return result
}

export function useUploadOwnNotes(bookRef: string) {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: (notes: OwnNotes) => uploadOnce(cache, bookRef, notes),
    onSuccess: () => invalidateOwnFiles(cache, bookRef),
    // The file may have arrived although its answer was lost, and the list should show it then.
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
