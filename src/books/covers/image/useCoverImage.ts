/*
 * On a native platform a cover's address goes through the cover cache and the result is kept in
 * state; elsewhere the address goes back as it came.
 */
import { useEffect, useState } from 'react'
import { isNativePlatform } from '@/core/android/platform'
import { knownCover, loadCover, watchCover } from './coverCache'

/** What an image element shows for a cover's address; undefined while that is loading. */
export function useCoverImage(address: string | undefined): string | undefined {
  const [delivered, setDelivered] = useState<{ address: string; src: string } | null>(null)
  const isFetchedHere = isNativePlatform()

  useEffect(() => {
    if (!address || !isFetchedHere) return
    let mounted = true
    const deliver = (src: string | null) => {
      if (mounted && src) setDelivered({ address, src })
    }
    loadCover(address).then(deliver)
    const stopWatching = watchCover(address, deliver)
    return () => {
      mounted = false
      stopWatching()
    }
  }, [address, isFetchedHere])

  if (!address || !isFetchedHere) return address
  // Comparing addresses keeps the last cover's picture from showing for a new address before its
  // own arrives.
  return delivered?.address === address ? delivered.src : knownCover(address)
}
