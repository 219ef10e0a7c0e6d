import { isNativeAndroid, isNativePlatform } from '@/core/android/platform'

/**
 * Returns whether a foreign page's scripts can run without reaching the native plugins. Android's newer bridge, which
 * has `addEventListener`, is given to the app's origin alone. The older one and that of iOS are given to every frame.
 */
export function canRunPageScripts() {
  if (!isNativePlatform()) return true
  const { androidBridge } = window as { androidBridge?: { addEventListener?: unknown } }
  return isNativeAndroid() && typeof androidBridge?.addEventListener === 'function'
}
