import { apiBaseUrl } from '@/core/api/apiBase'
import { timeoutSignal } from '@/core/api/timeoutSignal'
import { readAsDataUrl } from '@/core/readAsDataUrl'

const patienceMs = 15_000

const assetPath = /\/api\/v1\/home-widget\/assets\/[a-z0-9-]+\?h=[0-9a-f]+/g

const assetAddress = (path: string) => apiBaseUrl + path

/** Puts something else in the place of each of the template's asset paths. */
export const replaceWidgetAssets = (html: string, replacement: (path: string) => string) =>
  html.replace(assetPath, replacement)

/** For a page, which loads its pictures by itself. */
export const linkWidgetAssets = (html: string) => replaceWidgetAssets(html, assetAddress)

/** For a picture, which can load nothing. Rejects if one of the assets can't be loaded. */
export async function embedWidgetAssets(html: string) {
  const paths = [...new Set(html.match(assetPath))]
  const files = new Map(
    await Promise.all(paths.map(async path => [path, await loadAsset(assetAddress(path))] as const)),
  )
  return replaceWidgetAssets(html, path => files.get(path) ?? '')
}

const loading = new Map<string, Promise<string>>()

/** Loads each asset once, as a data URL. One that failed is fetched again by the next caller. */
function loadAsset(address: string) {
  const known = loading.get(address)
  if (known) return known
  const file = fetchAsset(address)
  loading.set(address, file)
  file.catch(() => loading.delete(address))
  return file
}

async function fetchAsset(address: string) {
  // Without a network, an older copy of the browser's is good enough.
  const file = await fetchFile(address, 'reload').catch(() => fetchFile(address, 'force-cache'))
  if (typeof file === 'number') throw new Error(String(file))
  return readAsDataUrl(file)
}

/** Returns the status of an answer that is not the file. A connection that stalls counts as a missing network. */
async function fetchFile(address: string, cache: RequestCache) {
  try {
    const response = await fetch(address, { cache, credentials: 'omit', signal: timeoutSignal(patienceMs) })
    return response.ok ? await response.blob() : response.status
  } catch {
    throw new TypeError('an asset did not load')
  }
}
