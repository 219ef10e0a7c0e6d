import { useEffect } from 'react'
import { captureLinkCodes } from '@/auth/gifts/linkCodes'
import { captureSignupSource } from '@/auth/gifts/signupSource'
import { onAppLink, takeLaunchLink } from '@/core/android/appLifecycle'
import { loadPage } from '@/core/history/router'
import { parseAppLink } from '@/core/links/appLink'
import { handOffOpenHash } from '@/core/links/openHash'

/** Inside the Android shell: follows the links that open the app. */
export function useAppLinks() {
  useEffect(() => {
    let left = false
    const open = (address: string | null) => {
      if (address && !left) openAppLink(address)
    }
    const stop = onAppLink(open)
    takeLaunchLink().then(open, () => {})
    return () => {
      left = true
      stop()
    }
  }, [])
}

function openAppLink(address: string) {
  captureLinkCodes(address)
  captureSignupSource(address, '')
  // Open gift and invite screens look again at what the link brought.
  window.dispatchEvent(new Event('velmor:gift-link'))
  const target = parseAppLink(address)
  if (target?.kind === 'page') loadPage(target.localUrl)
  if (target?.kind === 'hash') handOffOpenHash(target.hash)
}
