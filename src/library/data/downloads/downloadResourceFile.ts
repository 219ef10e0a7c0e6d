import { apiBaseUrl } from '@/core/api/apiBase'
import { isRefusal } from '@/core/api/apiError'
import { authedFetch } from '@/core/api/apiFetch'
import { type DownloadOptions, downloadFile } from '@/core/api/downloadFile'
import { wait } from '@/core/time/wait'
import { resourcePath } from '../libraryApi'
import { createPartWriter, deleteParts, type FileFacts, readParts } from './fileParts'

export interface DownloadedFile {
  blob: Blob
  versionId: string | null
  pageCount: number | null
}

/** What has come of a file so far. */
interface Receiving {
  facts: FileFacts
  chunks: BlobPart[]
  size: number
  /** Null if the file can't be continued after a cut. */
  writer: ReturnType<typeof createPartWriter> | null
}

/** For so long after its last byte, a download that was cut tries to go on by itself. */
const patienceMs = 25_000
const pauseMs = 2000

/** Where the file itself is, for a call that carries the session. */
const resourceFileUrl = (id: string) => apiBaseUrl + resourcePath(id, 'file')

const positive = (text: string | null) => (Number(text) > 0 && Number.isFinite(Number(text)) ? Number(text) : null)

const readFacts = (headers: Headers): FileFacts => ({
  total: positive(headers.get('Content-Length')),
  type: headers.get('Content-Type') || 'application/pdf',
  versionId: headers.get('X-Resource-Version') || null,
  pageCount: positive(headers.get('X-Resource-Pages')),
})

function beginFile(id: string, { headers }: Response): Receiving {
  const facts = readFacts(headers)
  // The server counts the bytes of a compressed answer before they are unpacked, and texts are often compressed.
  const canContinue = facts.total !== null && !headers.has('Content-Encoding') && !facts.type.startsWith('text/')
  return { facts, chunks: [], size: 0, writer: canContinue ? createPartWriter(id, facts, 0) : null }
}

async function continueFile(id: string): Promise<Receiving | null> {
  const kept = await readParts(id)
  return kept && { ...kept, writer: createPartWriter(id, kept.facts, kept.size) }
}

function isRestOf({ facts, size }: Receiving, { status, headers }: Response) {
  const { versionId, total } = readFacts(headers)
  return status === 206 && versionId === facts.versionId && size + (total ?? 0) === facts.total
}

/** Receives a file. It goes on where an earlier download was cut, as long as the server has the same version. */
export async function downloadResourceFile(
  id: string,
  { signal, onProgress }: DownloadOptions = {},
): Promise<DownloadedFile> {
  let file = await continueFile(id)
  let lastByteAt = Number.NEGATIVE_INFINITY
  const report = () => file && onProgress?.(file.size, file.facts.total)

  async function request(signal: AbortSignal) {
    const ask = (headers?: HeadersInit) => authedFetch(resourceFileUrl(id), { signal, headers })
    let response = await ask(file ? { Range: `bytes=${file.size}-` } : undefined)
    if (file) {
      // Any other error says nothing about the file.
      const isError = !response.ok && response.status !== 416
      if (isError || isRestOf(file, response)) return response
      void deleteParts(id)
      if (response.status !== 200) {
        response.body?.cancel().catch(() => {})
        response = await ask()
      }
    }
    file = response.ok ? beginFile(id, response) : null
    return response
  }

  function take(chunk: Uint8Array<ArrayBuffer>) {
    if (!file) return
    lastByteAt = performance.now()
    file.chunks.push(chunk)
    file.size += chunk.length
    file.writer?.add(chunk)
  }

  report()
  for (;;) {
    try {
      // A page that was closed right after the last byte left a whole file.
      if (!file || file.size !== file.facts.total)
        await downloadFile(request, { signal, onProgress: report, onChunk: take })
      const { facts, chunks } = file!
      return { blob: new Blob(chunks, { type: facts.type }), versionId: facts.versionId, pageCount: facts.pageCount }
    } catch (error) {
      if (file?.writer) await file.writer.flush()
      else file = null
      if (signal?.aborted || isRefusal(error) || performance.now() - lastByteAt > patienceMs) throw error
      await wait(pauseMs)
    }
  }
}
