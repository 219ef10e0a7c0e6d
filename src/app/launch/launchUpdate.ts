import { getWorkerRegistration } from '@/core/worker/registration'

// These are the update steps that run while the splash is shown. They do nothing yet.

export async function runNativeLaunchUpdate() {}

export async function runWebLaunchUpdate() {}

/** Registers the service worker, which caches the app for offline starts. Development builds have no worker. */
export async function installWorker() {
  if (import.meta.env.PROD && 'serviceWorker' in navigator) await getWorkerRegistration()
}
