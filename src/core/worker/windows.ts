declare const self: ServiceWorkerGlobalScope

/** The app's windows, those not yet controlled by this worker included. */
export const appWindows = () => self.clients.matchAll({ type: 'window', includeUncontrolled: true })

export async function tellWindows(message: { type: string }) {
  for (const window of await appWindows()) window.postMessage(message)
}
