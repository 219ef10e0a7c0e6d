import { useState } from 'react'
import { brandInfo } from '@/core/brand'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useSheetWhenFree } from '@/notices/useSheetWhenFree'
import { copyText } from '@/ui/device/share'
import { showToast } from '@/ui/toast/toast'
import { type InstallNudgeVariant, installVariant, isAndroidAppInstalled } from './installDevice'
import { endInstallNudge, installNudgeEvent, isInstallNudgeDue } from './installNudge'

const eventOf = (what: string, variant: InstallNudgeVariant) => `install_nudge_${what}_${variant.replace('-', '_')}`

/** Opens the invitation once, after onboarding has armed it, on a device where the app can be installed. */
export function useInstallNudge(active: boolean) {
  const [variant, setVariant] = useState<InstallNudgeVariant | null>(null)
  const [open, setOpen] = useState(false)
  useSheetWhenFree({
    // A sheet that was shown stays away on this page even if that can't be stored.
    isWaiting: active && !variant,
    event: installNudgeEvent,
    find: async () => (isInstallNudgeDue() ? findVariant() : null),
    show(found) {
      endInstallNudge()
      setVariant(found)
      setOpen(true)
      trackEvent(eventOf('shown', found))
    },
  })

  return {
    variant,
    open,
    close() {
      if (open && variant) trackEvent(eventOf('close', variant))
      setOpen(false)
    },
    download() {
      trackEvent('install_nudge_download')
      window.open(`${brandInfo.website}/download`, '_blank', 'noopener,noreferrer')
      setOpen(false)
    },
  }
}

/** Ends the invitation for good where there is nothing to install. */
async function findVariant() {
  const variant = installVariant()
  const isFound = variant === 'android' && (await isAndroidAppInstalled())
  if (variant && !isFound) return variant
  endInstallNudge()
  if (isFound) trackEvent('install_nudge_app_found')
  return null
}

/** Copies the app's address, for a browser that can't install it. */
export async function copyInstallLink() {
  trackEvent('install_nudge_copy_link')
  const { origin } = location
  if (await copyText(origin)) {
    showToast.success('لینک کپی شد', { description: 'توی Safari بازش کن و ولمور رو به صفحهٔ اصلی اضافه کن.' })
  } else showToast(origin, { description: 'این آدرس رو توی Safari باز کن.' })
}
