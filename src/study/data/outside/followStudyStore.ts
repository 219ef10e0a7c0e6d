import { type StudyState, useStudyStore } from '../store/studyStore'
import { hasNativeTimer } from '../timer/nativeTimer'
import { refreshOngoingNotice } from './ongoingNotice'
import { scheduleNativeReminders } from './reminders'

// What shows of the study data outside the app's screens. Each keeps itself up to date until its answer is called.

/** Calls back now, and whenever what is read has changed. */
function follow(read: (state: StudyState) => readonly unknown[], onChange: () => void) {
  onChange()
  return useStudyStore.subscribe((state, before) => {
    const values = read(before)
    if (read(state).some((value, index) => value !== values[index])) onChange()
  })
}

/** Runs the work when nothing has called for it again for so long. */
function whenQuiet(ms: number, work: () => void) {
  let clock: ReturnType<typeof setTimeout> | undefined
  return {
    call() {
      clearTimeout(clock)
      clock = setTimeout(work, ms)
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

/** The pictures of the Android home-screen widget. */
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
      // The next look, or the next start, tries again.
    }
  })
  const stop = follow(state => [state.hydrated, JSON.stringify(state.preferences.avatar)], draw.call)
  return () => {
    latest++
    stop()
    draw.stop()
  }
}

/** The silent notification of a phone's browser. */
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
