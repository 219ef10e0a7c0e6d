import { create, useStore } from 'zustand'
import type { AvatarConfig } from '@/avatar/data/avatar'
import { readText, writeText } from '@/core/storage/localStore'
import { isDayKey } from '../data/days/calendar'
import { useStudyStore } from '../data/store/studyStore'

// The part of the study page's state that other screens change too.

export const studyViewStore = create<{ view: 'plan' | 'timer' }>()(() => ({ view: 'plan' }))

export const useStudyView = () => useStore(studyViewStore, state => state.view)

export function setStudyView(view: 'plan' | 'timer') {
  if (studyViewStore.getState().view !== view) studyViewStore.setState({ view })
}

let heldFrom: 'others' | 'all' | null = null

/**
 * For the plan while it is in use. Keeps a round that starts on another device from switching the view, because her next
 * tap would meet a button of the timer. While a sheet is open, no round does, because the sheet would close with all that
 * was typed into it. Returns its cleanup.
 */
export function holdStudyView(rounds: 'others' | 'all') {
  heldFrom = rounds
  return () => {
    heldFrom = null
  }
}

const openedAt = Date.now()

// A round started from any screen shows its timer when the study page is next opened. So does a break that was already
// under way when the page was loaded, whether the device or the server tells of it. One that starts later leaves the view
// alone.
useStudyStore.subscribe(({ timer, syncCount }, before) => {
  if (before.timer.status !== 'idle' || timer.status === 'idle') return
  if (heldFrom === 'all' || (heldFrom && syncCount !== before.syncCount)) return
  if (timer.phase === 'focus' || Date.parse(timer.startedAt ?? '') < openedAt) setStudyView('timer')
})

/** What the planner is to open; it takes each request once. */
export const plannerNavStore = create<{ day: string | null; exam: string | null }>()(() => ({ day: null, exam: null }))

/** A day that the tutor has made up is ignored. */
export const setPlannerDay = (day: string) => plannerNavStore.setState({ day: isDayKey(day) ? day : null })

/** The id of an exam programme. */
export const setPlannerExam = (exam: string) => plannerNavStore.setState({ exam })

/** Whether the round was started without a task and without a book. */
export const freeStudyStore = create<{ free: boolean }>()(() => ({ free: false }))

const workDayKey = 'velmor-focus-work-day:v1'

/** The last day on which a round ran on a task or a book. */
export const focusWorkDayStore = create<{ day: string | null }>()(() => ({ day: readText(workDayKey) }))

export function setFocusWorkDay(day: string) {
  if (focusWorkDayStore.getState().day === day) return
  focusWorkDayStore.setState({ day })
  writeText(workDayKey, day)
}

export const useStudyAvatar = (): AvatarConfig => useStudyStore(state => state.preferences.avatar)
