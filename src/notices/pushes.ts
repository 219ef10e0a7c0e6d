import type { PushNotificationSchema } from '@capacitor/push-notifications'
import { z } from 'zod'
import { openNoticeUrl } from './openNoticeUrl'

/** The window event by which a push that came while the app is open is handed on; its detail is the notice. */
export const playNoticeEvent = 'velmor:play-notice'

const dataSchema = z
  .object({
    kind: z.string().min(1),
    type: z.string(),
    url: z.string(),
    /** Told when the student opened the notice. */
    ping: z.string(),
  })
  .partial()
  .catch({})

/** Once in the life of the page. */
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
