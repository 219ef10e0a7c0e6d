import { Capacitor } from '@capacitor/core'
import type { ShareOptions } from '@capacitor/share'
import { isNativePlatform } from './platform'

export const hasNativeShare = () => isNativePlatform() && Capacitor.isPluginAvailable('Share')

/** Opens the system's share sheet. Rejects when the student dismisses it. */
export async function openNativeShare(options: ShareOptions) {
  const { Share } = await import('@capacitor/share')
  await Share.share(options)
}
