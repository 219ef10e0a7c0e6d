/*
 * Turns push messages into notifications and handles the taps on them. A payload is checked
 * against two schemas told apart by `type`, then takes the timer or the notice path, and each may
 * stay silent when an app window already has the student's attention. What is stored in a
 * notification's `data` is read back later, to recognise a repeated timer or to decide where a tap
 * leads.
 */
import * as z from 'zod/mini'
import { appWindows, tellWindows } from './windows'

declare const self: ServiceWorkerGlobalScope

/** A server may write an absent field as null. */
const optional = <Schema extends z.core.$ZodType>(schema: Schema) =>
  z.pipe(
    z.nullish(schema),
    z.transform(value => value ?? undefined),
  )

const timerPush = z.object({
  type: z.literal('timer'),
  kind: z.enum(['focus', 'break', 'checkin']),
  title: z.string(),
  body: z.string(),
  label: optional(z.string()),
  /** Seconds since the epoch. */
  at: z.number(),
})
type TimerPush = z.infer<typeof timerPush>

const noticePush = z.object({
  type: z.literal('notice'),
  id: z.union([z.string(), z.number()]),
  kind: optional(z.string()),
  title: z.string(),
  body: z.string(),
  url: optional(z.string()),
  tag: optional(z.string()),
  ping: optional(z.string()),
  vibrate: optional(z.array(z.number())),
})
type NoticePush = z.infer<typeof noticePush>

const push = z.discriminatedUnion('type', [timerPush, noticePush])

const timerVibration = {
  focus: [0, 400, 200, 400, 200, 600],
  break: [0, 250, 150, 250],
  checkin: [0, 200, 120, 200],
}
/**
 * Shared by all timer notifications, so a new one replaces the one before, and a tap is recognised
 * by it.
 */
const timerTag = 'study-timer'
const timerQuietMs = 180_000

/** Adds the options that TypeScript's types leave out because only some browsers support them. */
interface NotificationLook extends NotificationOptions {
  renotify?: boolean
  timestamp?: number
  vibrate?: number[]
}

const show = (title: string, options: NotificationLook) =>
  self.registration.showNotification(title, {
    lang: 'fa',
    dir: 'rtl',
    icon: '/logo/icon-192.png',
    badge: '/logo/badge-96.png',
    ...options,
  } as NotificationOptions)

export async function receivePush(data: PushMessageData | null) {
  let payload: unknown
  try {
    // Without data the payload stays undefined, which neither schema accepts, so an empty push
    // also ends without a notification.
    payload = data?.json()
  } catch {
    return
  }
  const { data: message } = push.safeParse(payload)
  if (message?.type === 'timer') await showTimerNotification(message)
  if (message?.type === 'notice') await showNoticeNotification(message)
}

async function showTimerNotification({ kind, title, body, label, at }: TimerPush) {
  const windows = await appWindows()
  if (windows.some(window => window.visibilityState === 'visible')) return
  const showing = await self.registration.getNotifications({ tag: timerTag })
  // Only notifications still on display count, so a dismissed one holds nothing back. After a
  // focus push at 0 s, another at 100 s is dropped and one at 180 s is shown, while a break push
  // at 100 s replaces it.
  const isRepeat = showing.some(
    ({ data }) => data?.type === 'timer' && data.kind === kind && Date.now() - data.shownAt < timerQuietMs,
  )
  if (isRepeat) return
  await show(title, {
    body: kind === 'focus' && label ? `${body}\n${label}` : body,
    tag: timerTag,
    renotify: true,
    requireInteraction: kind !== 'break',
    vibrate: timerVibration[kind],
    timestamp: at * 1000,
    data: { type: 'timer', kind, shownAt: Date.now() },
  })
}

async function showNoticeNotification({ id, kind, title, body, url, tag, ping, vibrate }: NoticePush) {
  // A notice without a kind is shown whatever windows are open.
  if (kind) {
    await tellWindows({ type: 'play-notice', kind, title, body, url, tag: tag ?? null } as { type: string })
    const windows = await appWindows()
    if (windows.some(window => window.visibilityState === 'visible' && window.focused)) return
  }
  // A notice with the sender's own tag alerts again when it replaces an older one. Otherwise the
  // id makes the tag, so a second delivery of notice 7 quietly replaces `notice-7`.
  await show(title, {
    body,
    tag: tag ?? `notice-${id}`,
    renotify: tag !== undefined,
    vibrate: vibrate?.length ? vibrate : undefined,
    data: { type: 'notice', url: url ?? '/', ping: ping ?? null },
  })
}

export async function openNotification(notification: Notification) {
  const { data, tag } = notification
  if (data?.type === 'notice') {
    notification.close()
    await Promise.all([sendPing(data.ping), openAddress(new URL(data.url, self.location.origin))])
  } else if (tag === timerTag) {
    notification.close()
    const [window] = await appWindows()
    if (window) await window.focus()
    else await self.clients.openWindow('/#/study')
  }
}

async function sendPing(address: string | null) {
  if (address) await fetch(address, { method: 'POST', mode: 'no-cors', keepalive: true }).catch(() => {})
}

async function openAddress(target: URL) {
  const [window] = await appWindows()
  if (!window || target.origin !== self.location.origin) return void (await self.clients.openWindow(target))
  // `navigate` rejects for a window that this worker doesn't control, and can resolve to null. The
  // window is then focused at the page it already shows.
  const shown = await window.navigate(target).catch(() => null)
  await (shown ?? window).focus()
}
