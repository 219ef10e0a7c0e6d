import { downloadFile } from '../api/downloadFile'

// What the device has stored may be only the beginning of a script, or a page that the server sent in its place.

/** Files that this page runs. */
const proven = new Set<string>()
/** Files of imports that failed although the files were there. */
const doubtful = new Set<string>()

export function prove(files: string[]) {
  for (const file of files) proven.add(file)
}

/** Fetches what may be wrong anew at once, so that the next start finds it right. */
export function doubt(files: string[]) {
  const found = files.filter(file => !proven.has(file) && !doubtful.has(file))
  for (const file of found) doubtful.add(file)
  void fetchAnew(found)
}

/** Fetches what could not be imported once more. Never rejects. */
export const fetchDoubtfulAnew = () => fetchAnew([...doubtful])

/** Fetches files past the browser's cache and the worker's, which then store them. Never rejects. */
export async function fetchAnew(files: string[]) {
  const load = (file: string) => downloadFile(signal => fetch(`/${file}`, { signal, cache: 'reload' }), {})
  await Promise.allSettled(files.map(load))
}
