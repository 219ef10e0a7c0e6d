import { stableSignedUrl } from './signedUrl'

const decoded = new Set<string>()

export const isImageDecoded = (address: string) => decoded.has(address)

export function markImageDecoded(address: string) {
  decoded.add(address)
}

/** Decodes pictures ahead of use, so that they show at once. */
export function preloadImages(addresses: (string | null | undefined)[]) {
  if (typeof Image === 'undefined') return
  for (const address of addresses) {
    if (!address) continue
    const url = stableSignedUrl(address)
    if (decoded.has(url)) continue
    const picture = new Image()
    picture.decoding = 'async'
    picture.src = url
    picture.decode().then(
      () => markImageDecoded(url),
      () => {},
    )
  }
}
