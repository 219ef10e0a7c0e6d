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

// This store holds the study data of this window. Screens read it here and change it through studyActions and
// timerActions, which write to the device's database before they update the store.

export interface StudyState {
  /** True once the stored data has been loaded, or the database has turned out to be unavailable. */
  hydrated: boolean
  /** False when the database is unavailable or the last change could not be stored. */
  storageAvailable: boolean
  /** The database doesn't answer in time: another window holds it, or the device is too busy. */
  storageBusy: boolean
  tasks: StudyTask[]
  routines: StudyRoutine[]
  /** Rounds finished on this device. */
  sessions: FocusSession[]
  preferences: StudyPreferences
  /**
   * For actions and background work. A screen that shows the time, or whether the timer runs or is paused, reads
   * `shownTimer`, because this one may run on after a tap on stop until the server has answered.
   */
  timer: TimerState
  /** The timer as it stood at that tap, while the server is still being asked. Only `shownTimer` reads it. */
  stoppedTimer: TimerState | null
  rules: FocusRules
  /** The task that the student is asked about after a round: for its metrics, and after its last round if it is done. */
  metricPrompt: { taskId: string; isLastRound?: boolean } | null
  /** The number of events that the server has not acknowledged, as far as this window knows. */
  pendingCount: number
  /** Grows whenever this window takes over what a sync or another window has stored. */
  syncCount: number

  hydrate: (snapshot: OfflineSnapshot | null) => void
  replaceOffline: (snapshot: OfflineSnapshot) => void
  setPendingCount: (pendingCount: number) => void
}

/** The store uses this timer until there is a real one. Its `updatedAt` is 0, so that any real timer replaces it. */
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
  stoppedTimer: null,
  rules: defaultFocusRules,
  metricPrompt: null,
  pendingCount: 0,
  syncCount: 0,

  hydrate(snapshot) {
    const flags = { hydrated: true, storageAvailable: snapshot !== null, storageBusy: false }
    // Without a database the window keeps working with the data it has in memory.
    if (!snapshot) return set(flags)
    if (studyWriteStatus.pending()) return
    const preferences = snapshot.preferences ?? defaultStudyPreferences
    set({ ...snapshot, ...flags, preferences, timer: snapshot.timer ?? placeholderTimer(preferences) })
  },

  replaceOffline(snapshot) {
    // The snapshot may lack a write of this window that is still pending, and would undo that change on screen.
    if (studyWriteStatus.pending()) return
    const { timer: shown, tasks, sessions, syncCount } = get()
    const preferences = snapshot.preferences ?? defaultStudyPreferences
    const timer = shown.updatedAt ? shown : placeholderTimer(preferences)
    set({
      ...snapshot,
      tasks: keepUnchanged(tasks, snapshot.tasks),
      sessions: keepUnchanged(sessions, snapshot.sessions),
      storageAvailable: true,
      syncCount: syncCount + 1,
      preferences,
      timer: snapshot.timer && snapshot.timer.updatedAt >= timer.updatedAt ? snapshot.timer : timer,
    })
  },

  setPendingCount: pendingCount => set({ pendingCount }),
}))

/** The timer as the screens show it. It stands from the student's tap on stop, until the timer itself has changed. */
export const shownTimer = ({ timer, stoppedTimer }: StudyState) =>
  stoppedTimer?.updatedAt === timer.updatedAt ? stoppedTimer : timer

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
 * Applies a change to the store after its database write has resolved. The change is applied even if the write failed:
 * the student still sees it, and `storageAvailable` tells the screens that it was not stored.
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

/** Returns a new list with the record at its end, and without any earlier record that has the same id. */
export function withRecord<T extends { id: string }>(records: readonly T[], record: T): T[] {
  return [...records.filter(other => other.id !== record.id), record]
}

// The reads below delay the response to a tap, so they wait at most this long for another window.
const answerLimitMs = 1500

/**
 * Loads the stored timer into the store if another window has made it newer, so that no change is based on an outdated
 * timer. Returns false if the database is busy and the timer could not be checked.
 */
export async function takeStoredTimer(): Promise<boolean> {
  if (studyWriteStatus.busy()) return false
  const stored = await loadStoredTimer(answerLimitMs)
  if (stored === 'busy') return false
  const { timer, task } = stored ?? {}
  useStudyStore.setState(state => {
    if (!timer || timer.updatedAt <= state.timer.updatedAt) return state
    // The timer's task may have been created in the other window and be missing from this store.
    const isNew = task && !state.tasks.some(known => known.id === task.id)
    return { timer, tasks: isNew ? [...state.tasks, task] : state.tasks }
  })
  return true
}

/**
 * Loads a stored task into the store, unless the store's copy is newer. Another window may just have changed the task,
 * and a hidden window doesn't follow the others' changes.
 */
export async function takeStoredTask(id: string): Promise<void> {
  if (studyWriteStatus.busy()) return
  const stored = await loadStoredTask(id, answerLimitMs)
  if (!stored) return
  useStudyStore.setState(state => {
    const known = state.tasks.find(task => task.id === id)
    const isOlder = known && Date.parse(stored.client_updated_at) < Date.parse(known.client_updated_at)
    if (isOlder || (known && isSame(known, stored))) return state
    return { tasks: withRecord(state.tasks, stored) }
  })
}
