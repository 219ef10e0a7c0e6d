import { isNoticeChannelEnabled } from '@/notices/notices'
import { hasNativeTimer } from '@/study/data/timer/nativeTimer'
import {
  getNotificationPermission,
  type NotificationPermission,
  needsExactAlarmAccess,
} from '@/study/shared/notifications'

/** "channel-off": the app may notify, but the Android channel of its notices is switched off. */
export type NoticePermission = NotificationPermission | 'channel-off'

export interface NoticeState {
  permission: NoticePermission
  needsExactAlarms: boolean
}

export const noticePermissionTexts: Record<Exclude<NoticePermission, 'unsupported'>, string> = {
  granted: 'پایان دور تمرکز، یادآورها و نوبتت توی دوئل می‌رسه',
  prompt: 'خاموشه؛ بزن تا اجازه بدی و وقتی از اپ بیرونی هم خبرت کنیم',
  denied: 'خاموشه؛ بزن تا تنظیمات اعلان ولمور توی گوشی باز بشه و روشنش کن',
  'channel-off': '«اعلان‌های ولمور» توی گوشی خاموشه؛ بزن تا روشنش کنی',
}

/** A browser asks only once, and only its own settings for the site can undo a refusal. */
export const browserDeniedText = 'خاموشه؛ از تنظیمات مرورگر برای این سایت روشنش کن'

async function readNoticePermission(): Promise<NoticePermission> {
  const permission = await getNotificationPermission()
  if (permission !== 'granted') return permission
  return (await isNoticeChannelEnabled()) === false ? 'channel-off' : 'granted'
}

export async function readNoticeState(): Promise<NoticeState> {
  const [permission, needsExactAlarms] = await Promise.all([
    readNoticePermission(),
    needsExactAlarmAccess().catch(() => false),
  ])
  return { permission, needsExactAlarms }
}

/** Whether a tap on the row can change anything. */
export const canTurnOn = (permission: NoticePermission) =>
  permission !== 'granted' && (permission !== 'denied' || hasNativeTimer())
