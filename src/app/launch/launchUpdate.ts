import { getWorkerRegistration } from '@/core/worker/registration'

// What a start does about updates while the splash stands. There is nothing to update yet.

export async function runNativeLaunchUpdate() {}

export async function runWebLaunchUpdate() {}

/** The worker fetches what the next start needs without a network. Development has none. */
export async function installWorker() {
  if (import.meta.env.PROD && 'serviceWorker' in navigator) await getWorkerRegistration()
}
