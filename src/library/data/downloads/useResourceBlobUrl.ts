import { useEffect, useEffectEvent, useState } from 'react'
import { create } from 'zustand'
import { isRefusal } from '@/core/api/apiError'
import { wait } from '@/core/time/wait'
import type { CatalogResource } from '../libraryRecords'
import { getReadableBlob, getSavedFile, needsFreshHtml } from '../offlineFiles'
import { downloadAndSave } from './fileDownload'

interface ResourceSource {
  url: string | null
  /** The address is that of the saved copy. */
  local: boolean
  ready: boolean
}

interface SourceProgress {
  received?: number
  total?: number | null
  /** Nothing comes at the moment. */
  isSilent?: boolean
}

/** How much of the reader's file has come. It has a store of its own, so that only its card is drawn again. */
export const useSourceProgress = create<SourceProgress>(() => ({}))

/** By definition it leads nowhere, so that the viewer shows its failure at once. */
const noAddress = 'about:invalid'

const pauseMs = 3000

/** While the reader is open, a download goes on as soon as the network is back. */
async function openPatiently(resource: CatalogResource, bookId: number, signal: AbortSignal) {
  useSourceProgress.setState({}, true)
  for (;;) {
    try {
      return await openFile(resource, bookId, signal)
    } catch (error) {
      if (signal.aborted || isRefusal(error)) throw error
    }
    useSourceProgress.setState({ isSilent: true })
    await wait(pauseMs)
  }
}

async function openFile(resource: CatalogResource, bookId: number, signal: AbortSignal) {
  const saved = await getReadableBlob(resource)
  if (!saved) {
    const onProgress = (received: number, total: number | null) =>
      useSourceProgress.setState(known => ({
        ...{ received, total: total ?? resource.byte_size },
        // The next try begins with what is there already.
        isSilent: known.isSilent && received === known.received,
      }))
    const { entry, blob } = await downloadAndSave(resource, bookId, { signal, onProgress })
    return { blob, local: entry !== null }
  }
  // The book's page gets a newer web page before it opens the reader. Who comes another way has it the next time.
  if (needsFreshHtml(await getSavedFile(resource.id), resource)) {
    downloadAndSave(resource, bookId, { signal }).catch(() => {})
  }
  return { blob: saved, local: true }
}

/** Returns the address that the reader shows: that of the saved copy, which is downloaded first if it is missing. */
export function useResourceBlobUrl(resource: CatalogResource | null, bookId: number): ResourceSource {
  const [source, setSource] = useState<{ resourceId: string; url: string; local: boolean } | null>(null)
  const resourceId = resource?.id ?? null
  const open = useEffectEvent((signal: AbortSignal) => openPatiently(resource!, bookId, signal))

  useEffect(() => {
    if (!resourceId) return
    const leaving = new AbortController()
    let address: string | null = null
    open(leaving.signal)
      .catch(() => ({ blob: null, local: false }))
      .then(({ blob, local }) => {
        if (leaving.signal.aborted) return
        if (blob) address = URL.createObjectURL(blob)
        setSource({ resourceId, url: address ?? noAddress, local })
      })

    return () => {
      leaving.abort()
      if (address) URL.revokeObjectURL(address)
      setSource(null)
    }
  }, [resourceId])

  if (!source || source.resourceId !== resourceId) return { url: null, local: false, ready: false }
  return { url: source.url, local: source.local, ready: true }
}
