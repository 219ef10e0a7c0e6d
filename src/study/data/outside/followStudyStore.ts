import { type StudyState, useStudyStore } from '../store/studyStore'
import { hasNativeTimer } from '../timer/nativeTimer'
import { refreshOngoingNotice } from './ongoingNotice'
import { scheduleNativeReminders } from './reminders'

// Some study data is shown outside the app: in Android's reminders, the home-screen widget and the ongoing
// notification. Each exported function keeps one of these in step with the study store and returns its cleanup.

/** Calls `onChange` at once, and again whenever one of the values that `read` selects has changed. */
function follow(read: (state: StudyState) => readonly unknown[], onChange: () => void) {
  onChange()
  return useStudyStore.subscribe((state, before) => {
    const values = read(before)
    if (read(state).some((value, index) => value !== values[index])) onChange()
  })
}

/** Debounces `work`: it runs once `delayMs` have passed without another call. */
function whenQuiet(delayMs: number, work: () => void) {
  let clock: ReturnType<typeof setTimeout> | undefined
  return {
    call() {
      clearTimeout(clock)
      clock = setTimeout(work, delayMs)
    },
    stop: () => clearTimeout(clock),
  }
}

export function scheduleRemindersOnChange() {
  const schedule = whenQuiet(1500, () => {
    const { hydrated, tasks, routines } = useStudyStore.getState()
    if (hydrated) scheduleNativeReminders(tasks, routines)
  })
  const stop = follow(state => [state.hydrated, state.tasks, state.routines], schedule.call)
  return () => {
    stop()
    schedule.stop()
  }
}

/** Redraws the pictures of the Android home-screen widget when the student's avatar changes. */
export function keepWidgetArt() {
  if (!hasNativeTimer()) return () => {}
  let latest = 0
  const draw = whenQuiet(2500, async () => {
    const { hydrated, preferences } = useStudyStore.getState()
    if (!hydrated) return
    const own = ++latest
    try {
      const { updateWidgetArt } = await import('./widgetArt')
      await updateWidgetArt(preferences.avatar, () => own !== latest)
    } catch {
      // The next avatar change or app start tries again.
    }
  })
  const stop = follow(state => [state.hydrated, JSON.stringify(state.preferences.avatar)], draw.call)
  return () => {
    latest++
    stop()
    draw.stop()
  }
}

/** Keeps the silent timer notification up to date. It is only shown in the browsers of touch devices. */
export function keepOngoingNotice() {
  if (hasNativeTimer() || !('Notification' in window) || !matchMedia('(pointer: coarse)').matches) return () => {}
  const refresh = () => void refreshOngoingNotice()
  const stop = follow(state => [state.timer, state.preferences.alert_ongoing], refresh)
  document.addEventListener('visibilitychange', refresh)
  return () => {
    stop()
    document.removeEventListener('visibilitychange', refresh)
  }
}
