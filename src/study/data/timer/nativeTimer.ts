import { type PluginListenerHandle, registerPlugin } from '@capacitor/core'
import { isNativeAndroid } from '@/core/android/platform'
import { clearNativeReminders } from '../outside/reminders'
import type { OutboxEvent } from '../records/outboxEvent'
import type { AlertSound, StudyPreferences } from '../records/preferences'
import type { TimerState } from '../records/timer'

// The Android app has a native timer that keeps running while the web view sleeps. It is sent every change of the timer
// and reports back what happened in the meantime. On other platforms the commands here do nothing and the queries
// return null.

export interface NativeTimerSnapshot {
  state: TimerState | null
  /** The events that the native timer has recorded and the web app has not acknowledged yet. */
  events: OutboxEvent[]
}

export interface TimerAlert {
  key: string
  kind: 'focus' | 'break' | 'checkin'
  sound: AlertSound
  vibrate: boolean
  /** If true, the sound is played at the alarm volume. */
  alarmStream: boolean
  title: string
  body: string
}

export interface ExactAlarmStatus {
  required: boolean
  granted: boolean
}

interface WidgetArt {
  /** Both pictures are Base64-encoded PNGs. */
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

/**
 * Calls the plugin and returns its result. Returns null if there is no native timer or the call fails, because a plugin
 * failure must not break the web app's own timer.
 */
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

/** Opens the system settings screen on which the student can allow exact alarms. */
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

/** Unlike the other calls here, this one rejects if the plugin fails. The next redraw then tries again. */
export async function setNativeWidgetArt(art: WidgetArt) {
  if (hasNativeTimer()) await StudyTimer.setWidgetArt(art)
}

export const getNativeWidgetArtKey = () => ask(async () => (await StudyTimer.getWidgetArtKey()).key)

/** Clears the account's reminders and unacknowledged events from the Android app when the device is wiped. */
export async function resetNativeTimer(timer: TimerState) {
  if (!hasNativeTimer()) return
  await clearNativeReminders()
  const snapshot = await getNativeTimerState()
  await acknowledgeNativeTimerEvents(snapshot?.events.map(event => event.id) ?? [])
  await setNativeTimerState(timer)
}
