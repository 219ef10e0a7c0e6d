import { isNativePlatform } from '../android/platform'
import { ChunkLoadError } from './chunkLoadError'

/** Parts that load at the same time share files, and each call of `fetch` costs a weak phone milliseconds. */
const underWay = new Map<string, Promise<void>>()

/**
 * Brings files into the HTTP cache before they are imported; the build calls it ahead of every `import()`. Browsers
 * from before late 2026 remember a script that failed to load, and never ask for it again until the page is reloaded.
 * A failed `fetch` leaves no such mark, so it can be repeated.
 */
export async function fetchAhead(files: string[] = []) {
  // The worker and the Android shell serve the files from the device.
  if (navigator.serviceWorker?.controller || isNativePlatform()) return
  // The page has a link for each file that it opened with or has imported since.
  await Promise.all(files.filter(file => !document.querySelector(`link[href$="/${file}"]`)).map(fetchOnce))
}

function fetchOnce(file: string) {
  const fetching = underWay.get(file) ?? fetchFile(file).finally(() => underWay.delete(file))
  underWay.set(file, fetching)
  return fetching
}

async function fetchFile(file: string) {
  try {
    const answer = await fetch(`/${file}`)
    await answer.arrayBuffer()
    // Waiting doesn't bring back a file that is gone, so the import is left to fail.
    if (answer.ok || answer.status === 404) return
  } catch {}
  throw new ChunkLoadError(`Failed to load chunk ${file}`)
}
