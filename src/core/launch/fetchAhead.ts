import { isNativePlatform } from '../android/platform'
import { type DownloadGroup, downloadFile } from '../api/downloadFile'
import { awaitedParts, isForegroundBusy, tappedParts, whenForegroundRests } from '../api/foreground'
import { ChunkLoadError, isUnusableFile } from './chunkLoadError'
import { doubt, fetchAnew, prove } from './doubtfulFiles'
import { getPatience, type Patience, passPatienceOn } from './importForLater'
import { isHtml } from './isHtml'

interface FileFetch {
  begin: () => void
  done: Promise<void>
}

/** Parts that load at the same time share files, and each call of `fetch` costs a weak phone milliseconds. */
const underWay = new Map<string, FileFetch>()

/** A screen may need more files than the browser has connections, and on a slow line the last ones wait for minutes. */
const downloads: DownloadGroup = new Set()

/**
 * How many files for later are fetched at once. Most are so small that a slow network takes longer to answer than to send
 * them. Browsers open six connections to an older server, and one must stay free for what the student does meanwhile.
 */
const mostForLater = 5
const forLater = new Set<FileFetch & Patience>()
let fetchingForLater = 0

/** The same for what the student expects. A longer queue would hold up a tap. */
const mostExpected = 8
const expected = new Set<Promise<void>>()

/**
 * Brings files into the HTTP cache before they are imported; the build puts this around every `import()`. Browsers from
 * before late 2026 remember a script that failed to load, and never ask for it again until the page is reloaded. A
 * failed `fetch` leaves no such mark, so it can be repeated.
 */
export function fetchAhead<Module>(files: string[] = [], importModule: () => Promise<Module>) {
  const patience = getPatience()
  const module = fetchFiles(files, patience).then(importModule)
  passPatienceOn(module, patience)
  module.then(
    () => prove(files),
    error => isUnusableFile(error) && !isNativePlatform() && doubt(files),
  )
  return module
}

async function fetchFiles(files: string[], patience?: Patience) {
  // The worker and the Android shell serve the files from the device.
  if (navigator.serviceWorker?.controller || isNativePlatform()) return
  // The page has a link for each file that it opened with or has imported since.
  const missing = files.filter(file => !document.querySelector(`link[href$="/${file}"]`))
  await Promise.all(missing.map(file => fetchOnce(file, patience)))
}

function fetchOnce(file: string, patience?: Patience) {
  const fetching = underWay.get(file) ?? prepareFetch(file)
  if (patience) {
    const waiting = { ...fetching, ...patience }
    forLater.add(waiting)
    const begin = () => {
      forLater.delete(waiting)
      fetching.begin()
    }
    void patience.whenNeeded.then(begin)
    void patience.whenExpected.then(() => waitForTurn(fetching.done)).then(begin)
    fetchForLater()
  } else fetching.begin()
  return fetching.done
}

/** Resolves when an expected file may begin. */
async function waitForTurn(done: Promise<void>) {
  await tappedParts.whenOver()
  while (expected.size >= mostExpected && !expected.has(done)) {
    await Promise.race(expected).catch(() => {})
    await tappedParts.whenOver()
  }
  expected.add(done)
  const leave = () => void expected.delete(done)
  done.then(leave, leave)
}

function prepareFetch(file: string): FileFetch {
  let begin = () => {}
  const whenBegun = new Promise<void>(resolve => {
    begin = resolve
  })
  const done = whenBegun.then(() => fetchFile(file)).finally(() => underWay.delete(file))
  const fetching = { begin, done }
  underWay.set(file, fetching)
  return fetching
}

/** Begins what may begin now. A file that still waits for the student takes nobody's place. */
function fetchForLater() {
  while (forLater.size > 0 && fetchingForLater < mostForLater) {
    const files = [...forLater]
    const next = files.find(({ isUrgent }) => isUrgent) ?? files[0]!
    const othersRest = whenOthersRest(next)
    if (othersRest) return void othersRest.then(fetchForLater)
    forLater.delete(next)
    fetchingForLater++
    next.begin()
    void next.done
      .catch(() => {})
      .then(() => {
        fetchingForLater--
        fetchForLater()
      })
  }
}

/** Returns null if the student waits for nothing that goes before this. */
function whenOthersRest({ isUrgent }: Patience) {
  if (tappedParts.isRunning()) return tappedParts.whenOver()
  if (isForegroundBusy()) return whenForegroundRests()
  return !isUrgent && awaitedParts.isRunning() ? awaitedParts.whenOver() : null
}

async function fetchFile(file: string) {
  try {
    // On a line that has gone dead, a plain `fetch` would wait for minutes, also after the network is back.
    const answer = await downloadFile(signal => fetch(`/${file}`, { signal }), { group: downloads })
    if (isHtml(answer)) await fetchAnew([file])
  } catch (error) {
    // Waiting doesn't bring back a file that is gone, so the import is left to fail.
    if ((error as { status?: number }).status === 404) return
    throw new ChunkLoadError(`Failed to load chunk ${file}`)
  }
}
