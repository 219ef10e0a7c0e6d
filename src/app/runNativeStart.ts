import { captureLinkCodes } from '@/auth/gifts/linkCodes'
import { captureSignupSource } from '@/auth/gifts/signupSource'
import { onAppLink, takeLaunchLink } from '@/core/android/appLifecycle'
import { hideNativeSplash } from '@/core/android/nativeSplash'
import { loadPage, openFromOutside } from '@/core/history/router'
import { parseAppLink } from '@/core/links/appLink'
import { handOffOpenHash } from '@/core/links/openHash'
import { wait } from '@/core/time/wait'
import { installOtaHooks } from '@/core/updates/otaHooks'
import { takePendingOtaHash } from '@/core/updates/pendingHash'
import { otaLaunchStepDone } from '@/core/updates/switch/probation'

const splashPatienceMs = 1500

/**
 * Starts what only the Android app has: its bundle's start, the end of the shell's splash screen, and the links that open
 * the app, both at launch and while it is running. Returns its cleanup.
 */
export function runNativeStart(openedHash: string): () => void {
  installOtaHooks()
  Promise.race([otaLaunchStepDone.given, wait(splashPatienceMs)])
    .then(hideNativeSplash)
    .catch(() => {})

  const hash = takePendingOtaHash(openedHash)
  if (hash) handOffOpenHash(hash)
  let left = false
  const open = (address: string | null) => {
    if (address && !left) openAppLink(address)
  }
  const stopLinks = onAppLink(open)
  takeLaunchLink().then(open, () => {})
  return () => {
    left = true
    stopLinks()
  }
}

function openAppLink(address: string) {
  captureLinkCodes(address)
  captureSignupSource(address, '')
  // This tells gift and invite screens that are already open to read the captured codes again.
  window.dispatchEvent(new Event('velmor:gift-link'))
  const target = parseAppLink(address)
  if (target?.kind === 'page') loadPage(target.localUrl)
  if (target?.kind === 'hash') openFromOutside(target.hash)
}
