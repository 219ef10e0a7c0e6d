import { readText, writeText } from '@/core/storage/localStore'

const storedKey = 'velmor.installNudge'

/** Lets the home screen invite the student to install the app, once. */
export function armInstallNudge() {
  if (readText(storedKey) === 'done') return
  writeText(storedKey, 'due')
  window.dispatchEvent(new Event('velmor:install-nudge'))
}
