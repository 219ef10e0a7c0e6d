import { isNativePlatform } from '../android/platform'

/** A page on the developer's own machine is left as it is. */
export function skipUpdatesHere() {
  if (import.meta.env.DEV) return true
  const host = location.hostname.toLowerCase().replace(/^\[|\]$/g, '')
  return !isNativePlatform() && ['localhost', '127.0.0.1', '::1'].includes(host)
}
