import { create } from 'zustand'
import type { OfflineSnapshot } from '../device/deviceRecord'
import { loadStoredTask, loadStoredTimer } from '../device/studyDatabase'
import { studyWriteStatus } from '../device/writeQueue'
import {
  defaultFocusRules,
  defaultStudyPreferences,
  type FocusRules,
  type StudyPreferences,
} from '../records/preferences'
import type { StudyRoutine, StudyTask } from '../records/tasks'
import { createIdleTimer, type FocusSession, type TimerState } from '../records/timer'
import { isSame, keepUnchanged } from '../records/unchanged'

// The study data of this window. Screens read it here and change it through studyActions and timerActions, which
// write the device's database first.

export interface StudyState {
  /** The stored data has been read, or there is none. */
  hydrated: boolean
  /** False when the device did not keep the last change. */
  storageAvailable: boolean
  /** Another window holds the database. */
  storageBusy: boolean
  tasks: StudyTask[]
  routines: StudyRoutine[]
  /** Rounds finished on this device. */
  sessions: FocusSession[]
  preferences: StudyPreferences
  timer: TimerState
  rules: FocusRules
  /** The task whose metrics the student is asked for after a round. */
  metricPrompt: { taskId: string } | null
  /** Events that the server has not acknowledged, as far as this window knows. */
  pendingCount: number

  hydrate: (snapshot: OfflineSnapshot | null) => void
  replaceOffline: (snapshot: OfflineSnapshot) => void
  setPendingCount: (pendingCount: number) => void
}

/** Stands in until there is a real record, and so is older than any. */
const placeholderTimer = (preferences: StudyPreferences): TimerState => ({
  ...createIdleTimer(preferences),
  updatedAt: 0,
})

export const useStudyStore = create<StudyState>()((set, get) => ({
  hydrated: false,
  storageAvailable: true,
  storageBusy: false,
  tasks: [],
  routines: [],
  sessions: [],
  preferences: defaultStudyPreferences,
  timer: placeholderTimer(defaultStudyPreferences),
  rules: defaultFocusRules,
  metricPrompt: null,
  pendingCount: 0,

  hydrate(snapshot) {
    const flags = { hydrated: true, storageAvailable: snapshot !== null, storageBusy: false }
    // Without a database the window goes on with what it has.
    if (!snapshot) return set(flags)
    if (studyWriteStatus.pending()) return
    const preferences = snapshot.preferences ?? defaultStudyPreferences
    set({ ...snapshot, ...flags, preferences, timer: snapshot.timer ?? placeholderTimer(preferences) })
  },

  replaceOffline(snapshot) {
    // A change of this window is still on its way to the database.
    if (studyWriteStatus.pending()) return
    const { timer, tasks, sessions } = get()
    set({
      ...snapshot,
      tasks: keepUnchanged(tasks, snapshot.tasks),
      sessions: keepUnchanged(sessions, snapshot.sessions),
      storageAvailable: true,
      preferences: snapshot.preferences ?? defaultStudyPreferences,
      timer: snapshot.timer && snapshot.timer.updatedAt >= timer.updatedAt ? snapshot.timer : timer,
    })
  },

  setPendingCount: pendingCount => set({ pendingCount }),
}))

/** Resolves once the stored data has been read. */
export function whenStudyHydrated(): Promise<void> {
  if (useStudyStore.getState().hydrated) return Promise.resolve()
  return new Promise(resolve => {
    const stop = useStudyStore.subscribe(state => {
      if (!state.hydrated) return
      stop()
      resolve()
    })
  })
}

/**
 * Shows a change whose write has answered. Also a failed one: the student sees the change, and that the device did
 * not keep it.
 */
export function commitStudyWrite(
  saved: boolean,
  change: Partial<StudyState> | ((state: StudyState) => Partial<StudyState>),
  queuedEvents = 0,
) {
  useStudyStore.setState(state => ({
    ...(typeof change === 'function' ? change(state) : change),
    storageAvailable: saved,
    pendingCount: state.pendingCount + queuedEvents,
  }))
}

/** The list with the record at its end, in place of an earlier one with its id. */
export function withRecord<T extends { id: string }>(records: readonly T[], record: T): T[] {
  return [...records.filter(other => other.id !== record.id), record]
}

// No press of a button waits longer for another window.
const answerLimit = 1500

/**
 * Takes over what another window has done to the timer, so that no change builds on an old one. False when the
 * database is held and nobody can tell.
 */
export async function takeStoredTimer(): Promise<boolean> {
  if (studyWriteStatus.busy()) return false
  const stored = await loadStoredTimer(answerLimit)
  if (stored === 'busy') return false
  const { timer, task } = stored ?? {}
  useStudyStore.setState(state => {
    if (!timer || timer.updatedAt <= state.timer.updatedAt) return state
    // A task made in the other window is not known here yet.
    const isNew = task && !state.tasks.some(known => known.id === task.id)
    return { timer, tasks: isNew ? [...state.tasks, task] : state.tasks }
  })
  return true
}

/** The same for a task: windows do not tell each other of their changes to tasks. */
export async function takeStoredTask(id: string): Promise<void> {
  if (studyWriteStatus.busy()) return
  const stored = await loadStoredTask(id, answerLimit)
  if (!stored) return
  useStudyStore.setState(state => {
    const known = state.tasks.find(task => task.id === id)
    const isOlder = known && Date.parse(stored.client_updated_at) < Date.parse(known.client_updated_at)
    if (isOlder || (known && isSame(known, stored))) return state
    return { tasks: withRecord(state.tasks, stored) }
  })
}
