import type { PushNotificationSchema } from '@capacitor/push-notifications'
import { z } from 'zod'
import { openNoticeUrl } from './openNoticeUrl'

/** The window event that is dispatched when a push arrives while the app is open. Its detail is the notice. */
export const playNoticeEvent = 'velmor:play-notice'

const dataSchema = z
  .object({
    kind: z.string().min(1),
    type: z.string(),
    url: z.string(),
    /** A URL to post to when the student opens the notification. */
    ping: z.string(),
  })
  .partial()
  .catch({})

/** Starts listening for pushes. Call it only once per page load, because the listeners are never removed. */
export async function receivePushes() {
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.addListener('pushNotificationReceived', announce)
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) => open(notification))
}

function announce({ title = '', body = '', data }: PushNotificationSchema) {
  const { kind, type, url = '' } = dataSchema.parse(data)
  if (!kind || type === 'home_widget') return
  window.dispatchEvent(new CustomEvent(playNoticeEvent, { detail: { kind, title, body, url, tag: null } }))
}

function open({ data }: PushNotificationSchema) {
  const { ping, url } = dataSchema.parse(data)
  if (ping) fetch(ping, { method: 'POST', keepalive: true }).catch(() => {})
  if (url) openNoticeUrl(url)
}
