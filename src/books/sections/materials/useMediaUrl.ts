import { useEffect, useState } from 'react'
import { openResourceUrl } from '@/library/data/downloads/fileDownload'

type MediaUrl = { status: 'loading' | 'failed' } | { status: 'ready'; url: string }

/** Returns the address of a picture, video or sound. A saved copy stays in memory only while this is mounted. */
export function useMediaUrl(resourceId: string): MediaUrl {
  const [media, setMedia] = useState<MediaUrl>({ status: 'loading' })
  useEffect(() => {
    let isShown = true
    const loading = openResourceUrl(resourceId)
    loading.then(
      ({ url }) => isShown && setMedia({ status: 'ready', url }),
      () => isShown && setMedia({ status: 'failed' }),
    )
    return () => {
      isShown = false
      setMedia({ status: 'loading' })
      // This also releases an address that arrives after the viewer has closed.
      loading.then(({ release }) => release()).catch(() => {})
    }
  }, [resourceId])
  return media
}
