import { z } from 'zod'
import { onAppActiveChange } from '@/core/android/appLifecycle'
import { isNativeAndroid } from '@/core/android/platform'
import { apiFetch } from '@/core/api/apiFetch'
import { appVersion } from '@/core/appVersion'
import { getStudyDeviceId } from '@/core/owner/deviceId'
import { readStored, removeStored, writeStored } from '@/core/storage/localStore'
import { hourMs } from '@/core/time/durations'
import { readNoticeSwitch, scheduleNoticeItems } from './nativeNotices'
import { setNoticeRouteOpener } from './openNoticeUrl'
import { receivePushes } from './pushes'
import { readPushToken } from './pushToken'
import { type NoticeItem, type Reminder, reminderItems, reminderSchema } from './reminders'

// Manages the Android app's system notifications: the server's reminders, those that the app schedules itself, and
// pushes. In a browser it only sets up how the links of notices are opened.

const storageKey = 'velmor.notify.v1'
const storedSchema = z.object({ owner: z.string(), items: z.array(reminderSchema) })
const answerSchema = z.object({ items: z.array(reminderSchema) })

const registrationLifeMs = 6 * hourMs
/** How long a sign-out may wait for the server to forget the device. */
const signOutLimitMs = 10_000

let owner: string | null = null
let isListening = false
let registeredAt = 0
/** The notification setting that was last sent to the server. It is undefined until the first registration. */
let sentSwitch: boolean | null | undefined
let reminders: Reminder[] = []
const groups = new Map<string, NoticeItem[]>()

export function initNotices(studentId: string, openRoute: (route: string) => void) {
  setNoticeRouteOpener(openRoute)
  if (!isNativeAndroid() || studentId === owner) return
  owner = studentId
  forgetRegistration()
  if (!isListening) {
    isListening = true
    receivePushes().catch(() => {})
    onAppActiveChange(active => {
      if (active) void refreshNotices()
    })
    window.addEventListener('velmor:notify-permission', refreshNotices)
  }
  void refreshNotices()
}

/** Schedules a named group of notices, replacing the group's earlier ones. */
export function setNoticeGroup(name: string, items: readonly NoticeItem[]) {
  const now = Date.now()
  const next = items.filter(({ at }) => at > now)
  if (JSON.stringify(next) === JSON.stringify(groups.get(name) ?? [])) return
  if (next.length) groups.set(name, next)
  else groups.delete(name)
  if (owner) schedule(reminders)
}

export const isNoticeChannelEnabled = async (): Promise<boolean | null> =>
  isNativeAndroid() ? readNoticeSwitch() : null

/** Unregisters this device before a sign-out, so that the server stops sending it pushes. */
export async function dropNoticeDevice() {
  if (!owner) return
  await apiFetch('/api/v1/me/notify/device/drop', {
    method: 'POST',
    body: { device_id: getStudyDeviceId() },
    timeoutMs: signOutLimitMs,
  }).catch(() => {})
}

/** Forgets the student and cancels the scheduled notices, as part of a wipe. */
export async function resetNotices() {
  owner = null
  forgetRegistration()
  removeStored(storageKey)
  if (!isNativeAndroid()) return
  groups.clear()
  reminders = []
  await scheduleNoticeItems([])
}

function forgetRegistration() {
  registeredAt = 0
  sentSwitch = undefined
}

function schedule(next: Reminder[]) {
  reminders = next
  void scheduleNoticeItems([...reminderItems(next, Date.now()), ...[...groups.values()].flat()])
}

async function refreshNotices() {
  const student = owner
  if (!student) return
  const stored = readStored(storageKey, storedSchema)
  schedule(stored?.owner === student ? stored.items : [])
  await registerDevice(student).catch(() => {})
  try {
    const { items } = answerSchema.parse(await apiFetch('/api/v1/me/notify/reminders'))
    if (owner !== student) return
    writeStored(storageKey, { owner: student, items })
    schedule(items)
  } catch {
    // The stored reminders were scheduled above, and they remain in effect.
  }
}

async function registerDevice(student: string) {
  const notifications = await readNoticeSwitch()
  if (Date.now() - registeredAt <= registrationLifeMs && notifications === sentSwitch) return
  const fcm_token = await readPushToken()
  if (owner !== student) return
  await apiFetch('/api/v1/me/notify/device', {
    method: 'PUT',
    body: { platform: 'android', device_id: getStudyDeviceId(), fcm_token, app_version: appVersion, notifications },
  })
  registeredAt = Date.now()
  sentSwitch = notifications
}
