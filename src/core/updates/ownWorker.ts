/**
 * The service worker whose files this page runs, or null. It is read as the page opens, because a newer worker may take
 * over before the rest of the update code has loaded.
 */
export const ownWorker = globalThis.navigator?.serviceWorker?.controller ?? null
