import { useEffect } from 'react'
import { captureLinkCodes } from '@/auth/gifts/linkCodes'
import { captureSignupSource } from '@/auth/gifts/signupSource'
import { onAppLink, takeLaunchLink } from '@/core/android/appLifecycle'
import { loadPage } from '@/core/history/router'
import { parseAppLink } from '@/core/links/appLink'
import { handOffOpenHash } from '@/core/links/openHash'

/** Handles the links that open the Android app, both at launch and while it is running. */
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
  // This tells gift and invite screens that are already open to read the captured codes again.
  window.dispatchEvent(new Event('velmor:gift-link'))
  const target = parseAppLink(address)
  if (target?.kind === 'page') loadPage(target.localUrl)
  if (target?.kind === 'hash') handOffOpenHash(target.hash)
}
