import { useEffect, useState } from 'react'
import { getSavedBlob } from '../offlineFiles'
import { downloadResourceFile, resourceFileUrl } from './fileDownload'

interface ResourceSource {
  url: string | null
  /** The address is that of the saved copy. */
  local: boolean
  ready: boolean
}

/** Returns the address that the reader shows: that of the saved copy, or of one that is loaded only for this view. */
export function useResourceBlobUrl(resourceId: string | null): ResourceSource {
  const [source, setSource] = useState<{ resourceId: string; url: string; local: boolean } | null>(null)

  useEffect(() => {
    if (!resourceId) return
    const leaving = new AbortController()
    let address: string | null = null

    async function load(id: string) {
      const saved = await getSavedBlob(id)
      if (leaving.signal.aborted) return
      const blob =
        saved ??
        (await downloadResourceFile(id, leaving).then(
          file => file.blob,
          () => null,
        ))
      if (leaving.signal.aborted) return
      if (blob) address = URL.createObjectURL(blob)
      setSource({ resourceId: id, url: address ?? resourceFileUrl(id), local: saved !== null })
    }
    void load(resourceId)

    return () => {
      leaving.abort()
      if (address) URL.revokeObjectURL(address)
      setSource(null)
    }
  }, [resourceId])

  if (!source || source.resourceId !== resourceId) return { url: null, local: false, ready: false }
  return { url: source.url, local: source.local, ready: true }
}
