import { readText, writeText } from '@/core/storage/localStore'

export const installNudgeEvent = 'velmor:install-nudge'

/** Holds "due" once the invitation is armed, and "done" once it was shown or the device doesn't need it. */
const storedKey = 'velmor.installNudge'

/** Lets the home screen invite the student to install the app, once. */
export function armInstallNudge() {
  if (readText(storedKey) === 'done') return
  writeText(storedKey, 'due')
  window.dispatchEvent(new Event(installNudgeEvent))
}

export const isInstallNudgeDue = () => readText(storedKey) === 'due'

export const endInstallNudge = () => writeText(storedKey, 'done')
