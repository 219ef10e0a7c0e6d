import { type PluginListenerHandle, registerPlugin } from '@capacitor/core'
import { isNativeAndroid } from '@/core/android/platform'
import { clearNativeReminders } from '../outside/reminders'
import type { OutboxEvent } from '../records/outboxEvent'
import type { AlertSound, StudyPreferences } from '../records/preferences'
import type { TimerState } from '../records/timer'

// The Android app's own timer goes on while the web view sleeps. It gets every change of the timer and gives back
// what happened meanwhile. Elsewhere there is none: calls do nothing and questions answer null.

export interface NativeTimerSnapshot {
  state: TimerState | null
  /** Not acknowledged yet. */
  events: OutboxEvent[]
}

export interface TimerAlert {
  key: string
  kind: 'focus' | 'break' | 'checkin'
  sound: AlertSound
  vibrate: boolean
  /** Sound on the alarm's volume. */
  alarmStream: boolean
  title: string
  body: string
}

export interface ExactAlarmStatus {
  required: boolean
  granted: boolean
}

interface WidgetArt {
  /** PNG pictures in Base64. */
  seated: string
  away: string
  key: string
}

interface AlertPreferences {
  focusSound: AlertSound
  breakSound: AlertSound
  vibrate: boolean
  alarmStream: boolean
  ongoing: boolean
  start: boolean
}

interface StudyTimer {
  setState(options: { state: TimerState }): Promise<void>
  getState(): Promise<NativeTimerSnapshot>
  acknowledgeEvents(options: { ids: string[] }): Promise<void>
  getExactAlarmStatus(): Promise<ExactAlarmStatus>
  requestExactAlarmAccess(): Promise<void>
  alert(alert: TimerAlert): Promise<void>
  cue(options: { kind: 'start' | 'pause'; vibrate: boolean }): Promise<void>
  setAlertPreferences(preferences: AlertPreferences): Promise<void>
  checkPermissions(): Promise<{ notifications: string }>
  requestPermissions(options: { permissions: ['notifications'] }): Promise<{ notifications: string }>
  openNotificationSettings(): Promise<void>
  setWidgetArt(art: WidgetArt): Promise<void>
  getWidgetArtKey(): Promise<{ key: string }>
  addListener(event: 'stateChanged', listener: (snapshot: NativeTimerSnapshot) => void): Promise<PluginListenerHandle>
}

const StudyTimer = registerPlugin<StudyTimer>('StudyTimer')

export const hasNativeTimer = isNativeAndroid

/** What the native timer answers, or null without one or when it fails: the app's own timer must not fail with it. */
async function ask<T>(question: () => Promise<T>): Promise<T | null> {
  if (!hasNativeTimer()) return null
  try {
    return await question()
  } catch {
    return null
  }
}

async function tell(call: () => Promise<unknown>): Promise<void> {
  await ask(call)
}

export const setNativeTimerState = (state: TimerState) => tell(() => StudyTimer.setState({ state }))

export const getNativeTimerState = () => ask(() => StudyTimer.getState())

export const onNativeTimerStateChanged = (listener: (snapshot: NativeTimerSnapshot) => void) =>
  ask(() => StudyTimer.addListener('stateChanged', listener))

export async function acknowledgeNativeTimerEvents(ids: string[]) {
  if (ids.length) await tell(() => StudyTimer.acknowledgeEvents({ ids }))
}

export const getNativeExactAlarmStatus = () => ask(() => StudyTimer.getExactAlarmStatus())

/** Opens the system's screen. */
export const requestExactAlarmAccess = () => tell(() => StudyTimer.requestExactAlarmAccess())

export const playNativeTimerAlert = (alert: TimerAlert) => tell(() => StudyTimer.alert(alert))

export const playNativeTimerCue = (kind: 'start' | 'pause', vibrate: boolean) =>
  tell(() => StudyTimer.cue({ kind, vibrate }))

export const setNativeAlertPreferences = (preferences: StudyPreferences) =>
  tell(() =>
    StudyTimer.setAlertPreferences({
      focusSound: preferences.alert_focus_sound,
      breakSound: preferences.alert_break_sound,
      vibrate: preferences.alert_vibrate,
      alarmStream: preferences.alert_alarm_stream,
      ongoing: preferences.alert_ongoing,
      start: preferences.alert_start,
    }),
  )

export const checkNativeNotificationPermission = () =>
  ask(async () => (await StudyTimer.checkPermissions()).notifications)

export const requestNativeNotificationPermission = () =>
  ask(async () => (await StudyTimer.requestPermissions({ permissions: ['notifications'] })).notifications)

export const openNativeNotificationSettings = () => tell(() => StudyTimer.openNotificationSettings())

/** The one call that may fail: its caller tries again with the next picture. */
export async function setNativeWidgetArt(art: WidgetArt) {
  if (hasNativeTimer()) await StudyTimer.setWidgetArt(art)
}

export const getNativeWidgetArtKey = () => ask(async () => (await StudyTimer.getWidgetArtKey()).key)

/** For a wipe: nothing of the account stays behind, neither reminders nor events. */
export async function resetNativeTimer(timer: TimerState) {
  if (!hasNativeTimer()) return
  await clearNativeReminders()
  const snapshot = await getNativeTimerState()
  await acknowledgeNativeTimerEvents(snapshot?.events.map(event => event.id) ?? [])
  await setNativeTimerState(timer)
}
