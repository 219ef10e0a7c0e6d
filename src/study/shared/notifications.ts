import { z } from 'zod'
import { readStored, readText, removeStored, writeStored } from '@/core/storage/localStore'
import { trackEvent } from '@/core/telemetry/telemetry'
import { dayMs } from '@/core/time/durations'
import type { NotifyAskMoment } from '@/ui/device/notifyAsk'
import {
  checkNativeNotificationPermission,
  getNativeExactAlarmStatus,
  hasNativeTimer,
  openNativeNotificationSettings,
} from '../data/timer/nativeTimer'

// Whether the app may notify, and when it is right to ask.

/** "prompt": the student has not decided. */
export type NotificationPermission = 'granted' | 'denied' | 'prompt' | 'unsupported'

const dailyLoopAskLine = 'اگه فردا تا شب سراغ درس نیومده بودی، یه نوتیف کوتاه مثل این می‌گیری؛ کم و به‌جا.'

export const notifyAskTexts: Record<NotifyAskMoment, { heading: string; body: string }> = {
  focus: {
    heading: 'وقتی دور تموم شد خبرت کنیم؟',
    body: 'حتی اگه گوشی قفل باشه یا از اپ بیرون رفته باشی، با یه صدا و لرزش کوتاه می‌گیم وقت استراحته. صدا و لرزش رو از تنظیمات تایمر عوض می‌کنی.',
  },
  zerivu: {
    heading: 'یادآوری‌ها رو برات بفرستیم؟',
    body: 'یادآور درس‌خوندن، نوبتت توی دوئل و خبرهای مهم ولمور رو با یه نوتیف کوتاه می‌گیم؛ کم و به‌جا.',
  },
  round: {
    heading: 'نذاریم شعله‌ت خاموش بشه؟',
    body: `${dailyLoopAskLine} پایان دورهای تمرکز رو هم خبر می‌دیم.`,
  },
  quiz: {
    heading: 'نذاریم شعله‌ت خاموش بشه؟',
    body: `${dailyLoopAskLine} آزمونک رایگان فردا هم سر جاشه.`,
  },
  challenge: {
    heading: 'نذاریم شعله‌ت خاموش بشه؟',
    body: `${dailyLoopAskLine} فردا یه چالش تازه هم منتظرته.`,
  },
}

export async function getNotificationPermission(): Promise<NotificationPermission> {
  if (hasNativeTimer()) {
    const permission = await checkNativeNotificationPermission()
    if (permission === null) return 'unsupported'
    return permission === 'granted' || permission === 'denied' ? permission : 'prompt'
  }
  if (typeof Notification === 'undefined') return 'unsupported'
  return Notification.permission === 'default' ? 'prompt' : Notification.permission
}

// When to ask

const askTimesKey = 'velmor.notify-asks:v1'
/** An earlier version of the app asked only once, and stored the time under this key. */
const firstAskKey = 'velmor.focus-alert-asked:v1'

const mostAsks = 3
const askPauseMs = 3 * dayMs

/** When the student was asked, oldest first; null when the record can't be read. */
export function readNotifyAskTimes(): number[] | null {
  const stored = readStored(askTimesKey, z.array(z.unknown()).catch([]))
  if (!stored) return null
  const times = stored.filter(time => typeof time === 'number')
  const first = Number(readText(firstAskKey))
  return first > 0 && !times.includes(first) ? [first, ...times] : times
}

/** The student has just been asked. */
export function noteNotifyAsk() {
  writeStored(askTimesKey, [...(readNotifyAskTimes() ?? []), Date.now()].slice(-mostAsks))
  removeStored(firstAskKey)
}

export async function shouldAskNotifications(): Promise<boolean> {
  const times = readNotifyAskTimes()
  if (!times || times.length >= mostAsks || Date.now() - (times.at(-1) ?? 0) < askPauseMs) return false
  return (await getNotificationPermission()) === 'prompt'
}

export async function needsExactAlarmAccess(): Promise<boolean> {
  const status = await getNativeExactAlarmStatus()
  return Boolean(status?.required && !status.granted)
}

export function openAlertPermissionSettings() {
  trackEvent('alert_permission_settings')
  return openNativeNotificationSettings()
}
