import { toPersianDigits } from '@/core/format/persian'
import { readText, writeText } from '@/core/storage/localStore'
import { playSound, preloadSounds } from '@/ui/device/sounds'
import { vibrate } from '@/ui/device/vibrate'
import type { AlertSound, StudyPreferences } from '../records/preferences'
import type { TimerState } from '../records/timer'
import { hasNativeTimer, playNativeTimerAlert, playNativeTimerCue, type TimerAlert } from './nativeTimer'

// This module plays the sounds and vibrations for the end of a phase, a due check-in, and a start or pause.

type AlertKind = TimerAlert['kind']

export const alertSoundLabels: Record<AlertSound, string> = {
  chime: 'زنگوله',
  bell: 'ناقوس',
  soft: 'ملایم',
  digital: 'دیجیتال',
  none: 'بی‌صدا',
}

/** The patterns are in Android's format, in which the first number is a pause. */
const focusAlertVibrations: Record<AlertKind, readonly number[]> = {
  focus: [0, 400, 200, 400, 200, 600],
  break: [0, 250, 150, 250],
  checkin: [0, 200, 120, 200],
}
const timerCueVibrations = { start: [20, 70, 32], pause: [18] }

/** A pattern of the web's Vibration API starts with a vibration, so the leading pause is dropped. */
const webPattern = (kind: AlertKind) => focusAlertVibrations[kind].slice(1)

const lastAlertKey = 'velmor.focus-alerted:v1'
const fired = new Set<string>()

export function timerAlertKey(timer: TimerState, kind: AlertKind = 'focus', number = 0) {
  const key = [timer.sessionId ?? 'none', timer.phase, timer.startedAt ?? '', kind].join(':')
  return number ? `${key}:${number}` : key
}

/**
 * Returns true only for the first call with a key, so that an alert fires once and in one window only. Other windows
 * see the last claimed key in localStorage.
 */
function claimAlert(key: string) {
  if (fired.has(key)) return false
  fired.add(key)
  if (readText(lastAlertKey) === key) return false
  writeText(lastAlertKey, key)
  return true
}

const isSound = (sound: AlertSound) => sound !== 'none'

/** Call this during a tap: it also unlocks audio playback, which browsers only allow in a user gesture. */
export function preloadAlertSounds(preferences: StudyPreferences) {
  if (hasNativeTimer()) return
  const alerts = [preferences.alert_focus_sound, preferences.alert_break_sound].filter(isSound)
  preloadSounds([...alerts, 'cue-start', 'cue-pause'])
}

export function previewAlertSound(sound: AlertSound, preferences: StudyPreferences) {
  if (!isSound(sound)) return
  if (hasNativeTimer()) {
    void playNativeTimerAlert({
      key: `preview:${Date.now()}`,
      kind: 'break',
      sound,
      vibrate: false,
      alarmStream: preferences.alert_alarm_stream,
      title: '',
      body: '',
    })
    return
  }
  preloadAlertSounds(preferences)
  void playSound(sound)
}

/** Formats a time as its number of minutes, for the texts of alerts and toasts. */
export const wholeMinutes = (seconds: number) => toPersianDigits(Math.round(seconds / 60))

export function fireTimerAlert(
  kind: AlertKind,
  key: string,
  preferences: StudyPreferences,
  texts: { title: string; body: string },
) {
  if (!claimAlert(key)) return
  const sound = kind === 'focus' ? preferences.alert_focus_sound : preferences.alert_break_sound
  if (hasNativeTimer()) {
    const { alert_vibrate, alert_alarm_stream } = preferences
    void playNativeTimerAlert({ key, kind, sound, vibrate: alert_vibrate, alarmStream: alert_alarm_stream, ...texts })
    return
  }
  // This event asks the focus music to turn down for a moment, so that the alert can be heard.
  window.dispatchEvent(new Event('velmor:duck'))
  if (preferences.alert_vibrate) vibrate(webPattern(kind))
  if (isSound(sound)) void playSound(sound)
  if (document.hidden) void showTimerNotification(kind, texts)
}

async function showTimerNotification(kind: AlertKind, { title, body }: { title: string; body: string }) {
  if (typeof Notification === 'undefined' || Notification.permission !== 'granted') return
  const options = {
    body,
    tag: 'study-timer',
    renotify: true,
    requireInteraction: kind !== 'break',
    icon: '/logo/icon-192.png',
    badge: '/logo/badge-96.png',
    vibrate: webPattern(kind),
    lang: 'fa',
    dir: 'rtl' as const,
    data: { type: 'timer', kind, shownAt: Date.now() },
  }
  try {
    const worker = await navigator.serviceWorker?.getRegistration()
    if (worker) await worker.showNotification(title, options)
    else new Notification(title, options)
  } catch {
    // The sound and the vibration don't depend on the notification, so this failure is ignored.
  }
}

export function playTimerCue(kind: 'start' | 'pause', preferences: StudyPreferences) {
  if (!preferences.alert_start) return
  if (hasNativeTimer()) {
    void playNativeTimerCue(kind, preferences.alert_vibrate)
    return
  }
  if (preferences.alert_vibrate) vibrate(timerCueVibrations[kind])
  preloadAlertSounds(preferences)
  void playSound(`cue-${kind}`, kind === 'start' ? 0.55 : 0.45)
}
