import { timeoutSignal } from '../api/timeoutSignal'
import { reloadApp } from '../owner/reloadApp'
import { fetchDoubtfulAnew } from './doubtfulFiles'

/**
 * Reloads the page for a student who tries again, with whatever could not be imported fetched anew. While the network
 * fails, a reload would only lose the app.
 */
export async function reloadIfServed() {
  if (!(await isAppServed())) return
  await fetchDoubtfulAnew()
  reloadApp()
}

/** The manifest comes from wherever a reload would get the app: the server, the worker's cache or the Android shell. */
const isAppServed = () =>
  fetch('/manifest.json', { cache: 'no-store', signal: timeoutSignal(5000) }).then(
    answer => answer.ok,
    () => false,
  )
