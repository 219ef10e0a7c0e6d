import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { getWorkerRegistration } from '@/core/worker/registration'
import { hasNativeTimer } from '../data/timer/nativeTimer'

// The browser's subscription to pushes.

const webPushPath = '/api/v1/me/notify/web-push'
const webPushConfigSchema = z.object({ enabled: z.boolean(), public_key: z.string().nullish() })

const isWebPushSupported = () =>
  !hasNativeTimer() && 'serviceWorker' in navigator && 'PushManager' in window && 'Notification' in window

let subscribing: Promise<void> | null = null

/** Subscribes once in the life of the window; what failed is tried again by the next call. Never fails. */
export function ensureWebPush(): Promise<void> {
  subscribing ??= subscribePush().catch(() => {
    subscribing = null
  })
  return subscribing
}

async function subscribePush() {
  if (!isWebPushSupported()) return
  // The browser would ask the student at once, without a reason given.
  if (Notification.permission !== 'granted') throw new Error('Notifications are not allowed yet')
  const { enabled, public_key } = webPushConfigSchema.parse(await apiFetch(webPushPath))
  if (!enabled || !public_key) return
  const worker = await getWorkerRegistration()
  const subscription = await worker.pushManager.subscribe({ userVisibleOnly: true, applicationServerKey: public_key })
  await apiFetch(webPushPath, { method: 'POST', body: subscription.toJSON() })
}

/** For a wipe: the next student of this browser gets none of this one's pushes. */
export async function unsubscribePush() {
  subscribing = null
  if (!isWebPushSupported()) return
  try {
    const worker = await navigator.serviceWorker.getRegistration('/')
    await (await worker?.pushManager.getSubscription())?.unsubscribe()
  } catch {}
}
