import { weekMs } from '@/core/time/durations'
import { allFileParts, callLibraryDatabase, type FilePart } from '../libraryDatabase'
import { libraryWipe } from '../offlineFiles'

// On a slow line a book takes many minutes. What has come of it is stored meanwhile, so that neither a cut line nor a
// closed page costs it.

export type FileFacts = Pick<FilePart, 'total' | 'type' | 'versionId' | 'pageCount'>

export interface PartialFile {
  facts: FileFacts
  chunks: BlobPart[]
  size: number
}

/** On a fast line a file arrives before its first part is due, and is then written only once. */
const storeEveryMs = 5000

const partsOf = (id: string) => IDBKeyRange.bound(['part', id], ['part', id, []])

/** Returns what an earlier download has left of the file. */
export async function readParts(id: string): Promise<PartialFile | null> {
  const stored = await callLibraryDatabase(['files'], 'readwrite', async call => {
    const store = call.objectStore('files')
    const expired = Date.now() - weekMs
    for (let place = await store.openCursor(allFileParts()); place; place = await place.continue()) {
      if ((place.value as FilePart).storedAt < expired) await place.delete()
    }
    return (await store.getAll(partsOf(id))) as FilePart[]
  })
  const [first] = stored ?? []
  if (!first) return null
  const { total, type, versionId, pageCount } = first
  const file: PartialFile = { facts: { total, type, versionId, pageCount }, chunks: [], size: 0 }
  // Two windows may have stored parts that overlap, and after a failed write one is missing.
  for (const part of stored ?? []) {
    if (part.from !== file.size || part.versionId !== versionId || part.total !== total) continue
    file.chunks.push(part.bytes)
    file.size += part.bytes.size
  }
  return file.size ? file : null
}

export const deleteParts = (id: string) =>
  callLibraryDatabase(['files'], 'readwrite', call => call.objectStore('files').delete(partsOf(id)))

// A download that is stopped stores what it has, but after a wipe it must not.
let wipes = 0
libraryWipe.subscribe(() => void wipes++)

/** Stores a file's bytes as they come, from the given place on. */
export function createPartWriter(id: string, facts: FileFacts, start: number) {
  const wipesBefore = wipes
  let from = start
  let waiting: BlobPart[] = []
  let writtenAt = performance.now()
  let isFull = false

  async function flush() {
    if (!waiting.length || isFull || wipes !== wipesBefore) return
    const bytes = new Blob(waiting)
    const part: FilePart = { ...facts, from, bytes, storedAt: Date.now() }
    from += bytes.size
    waiting = []
    writtenAt = performance.now()
    const key = await callLibraryDatabase(['files'], 'readwrite', call =>
      call.objectStore('files').put(part, ['part', id, part.from]),
    )
    if (key) return
    // The room that is left may be just enough for the file itself.
    isFull = true
    await deleteParts(id)
  }

  return {
    add(chunk: BlobPart) {
      waiting.push(chunk)
      if (performance.now() - writtenAt >= storeEveryMs) void flush()
    },
    flush,
  }
}
