/*
 * Asks the phone or the browser for leave to send notices and brings both kinds of answer down to
 * one set of values.
 */
import { trackEvent } from '@/core/telemetry/telemetry'
import { hasNativeTimer, requestNativeNotificationPermission } from '../../data/timer/nativeTimer'
import type { NotificationPermission } from '../../shared/notifications'
import { ensureWebPush } from '../../shared/webPush'

/** The one way in which the app asks the system. Whoever depends on the permission hears that it may have changed. */
export async function requestNotificationPermission(): Promise<NotificationPermission> {
  const permission = await (hasNativeTimer() ? askPhone() : askBrowser())
  if (permission === 'granted') {
    trackEvent('alert_permission_granted')
    // Only browsers need web push, and the caller doesn't wait for it.
    if (!hasNativeTimer()) void ensureWebPush()
  }
  if (permission === 'denied') trackEvent('alert_permission_denied')
  // Sent after any answer, so listeners must look up the permission themselves.
  window.dispatchEvent(new Event('velmor:notify-permission'))
  return permission
}

async function askPhone(): Promise<NotificationPermission> {
  const answer = await requestNativeNotificationPermission()
  if (answer === null) return 'unsupported'
  // Other answers, such as prompt-with-rationale, mean the phone may ask again.
  return answer === 'granted' || answer === 'denied' ? answer : 'prompt'
}

async function askBrowser(): Promise<NotificationPermission> {
  if (typeof Notification === 'undefined') return 'unsupported'
  const answer = await Notification.requestPermission().catch(() => 'denied' as const)
  // The browser says default when its question was closed unanswered.
  return answer === 'default' ? 'prompt' : answer
}
