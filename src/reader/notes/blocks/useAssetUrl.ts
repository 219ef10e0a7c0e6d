import { useEffect, useState } from 'react'
import { loadNoteAsset } from '../store/notesStore'

/**
 * An object address has the app's origin. If the student opened an attached HTML or SVG file from it in a new tab, its
 * scripts would run next to the session. So a download, and whatever was picked as a picture or a video but is none, gets
 * a type that no browser runs. An SVG picture needs its type to be shown, and gets a data address, which has no origin.
 */
async function addressOf(blob: Blob, isDownload: boolean) {
  const isMedia = /^(image|audio|video)\//.test(blob.type)
  if (isDownload || !isMedia) return URL.createObjectURL(blob.slice(0, blob.size, 'application/octet-stream'))
  if (blob.type.includes('svg')) return `data:image/svg+xml,${encodeURIComponent(await blob.text())}`
  return URL.createObjectURL(blob)
}

/** Returns a temporary address of a note's file, or null while it is loading and if it is missing. */
export function useAssetUrl(assetId: string, { isDownload = false } = {}) {
  const [url, setUrl] = useState<string | null>(null)
  useEffect(() => {
    let isWanted = true
    const address = loadNoteAsset(assetId)
      .then(asset => asset && addressOf(asset.blob, isDownload))
      .catch(() => null)
    void address.then(made => isWanted && setUrl(made))
    return () => {
      isWanted = false
      setUrl(null)
      void address.then(made => made && URL.revokeObjectURL(made))
    }
  }, [assetId, isDownload])
  return url
}
