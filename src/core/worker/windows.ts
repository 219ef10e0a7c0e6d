declare const self: ServiceWorkerGlobalScope

/** Returns the app's windows, including those that this worker does not control yet. */
export const appWindows = () => self.clients.matchAll({ type: 'window', includeUncontrolled: true })

export async function tellWindows(message: { type: string }) {
  for (const window of await appWindows()) window.postMessage(message)
}
