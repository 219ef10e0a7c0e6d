import { type AvatarConfig, avatarSchema } from '@/avatar/data/avatar'
import { randomId } from '@/core/randomId'
import { trackEvent } from '@/core/telemetry/telemetry'
import { wait } from '@/core/time/wait'
import { restoreTaskQuestion } from '../afterRound/askAboutTask'
import { restoreFocusQuizOffer } from '../afterRound/focusQuizOffer'
import { tehranDayKey } from '../days/calendar'
import {
  loadOfflineStateOrBusy,
  removeTasks,
  storePreferences,
  storeRoutine,
  storeTasks,
  storeTimer,
} from '../device/studyDatabase'
import { studyWriteQueue } from '../device/writeQueue'
import { changedFields, mergeFields } from '../records/mergeFields'
import { changeTimeAfter, makeOutboxEvent, type OutboxEvent, settingsId } from '../records/outboxEvent'
import { clampFocusMinutes, type StudyPreferences, settingsOf, type TimerMode } from '../records/preferences'
import {
  type RoutineDraft,
  routineFromDraft,
  routinePayload,
  type TaskDraft,
  taskFromDraft,
  taskPayload,
  taskToDraft,
} from '../records/taskDraft'
import type { StudyRoutine, StudyTask } from '../records/tasks'
import { timeOfChange } from '../records/timeOfChange'
import { noTarget, type TimerState } from '../records/timer'
import { setNativeAlertPreferences, setNativeTimerState } from '../timer/nativeTimer'
import { isRoundOn } from '../timer/sharedRound'
import { timerUnderPreferences, withTimerChange } from '../timer/timerEngine'
import { commitTimer, inTimerTurn } from '../timer/timerTurn'
import { inTurn } from './changeQueue'
import { commitStudyWrite, takeStoredTask, useStudyStore, whenStudyHydrated, withRecord } from './studyStore'

const read = useStudyStore.getState

/** Loads the stored data into the store. It keeps retrying for as long as another window holds the database. */
export async function hydrateStudyStore() {
  let failures = 0
  while (true) {
    const loaded = await loadOfflineStateOrBusy()
    if (loaded === 'busy') {
      useStudyStore.setState({ storageBusy: true })
      const pauseMs = Math.min(15_000, 1000 * 2 ** failures++)
      await wait(pauseMs)
    } else if (loaded && studyWriteQueue.pending()) {
      // The student changed something during the read, so the result may lack it. Read again after the write.
      await studyWriteQueue.drained()
    } else {
      read().hydrate(loaded)
      restoreFocusQuizOffer(read().timer)
      restoreTaskQuestion()
      return
    }
  }
}

// Tasks

export const storedTask = (id: string | undefined) => read().tasks.find(task => task.id === id)

/**
 * Returns the event for a record that was `before`. A new one changes nothing: if the server has it already, it comes
 * from another device, which has added the same plan or studied for the same day of a routine.
 */
function upsertEvent<T extends StudyTask | StudyRoutine>(
  type: string,
  record: T,
  before: T | undefined,
  payloadOf: (record: T) => Record<string, unknown>,
): OutboxEvent {
  const payload = payloadOf(record)
  const event = makeOutboxEvent(type, record.id, payload, Date.parse(record.client_updated_at))
  return { ...event, before: changedFields(before ? payloadOf(before) : payload, payload) }
}

/**
 * Returns true if a stored record stays as it was. It is then not sent: the event would carry the whole record, and undo
 * what another device has changed in it.
 */
const changesNothing = ({ before }: OutboxEvent) => Object.keys(before!).length === 0

/**
 * Stores the tasks in one write. With a write for each, the sync would send and merge between them, and a long plan
 * would take many seconds. `shown` are the tasks that a routine makes for its days, as they were before the change.
 */
async function putTasks(drafts: readonly TaskDraft[], shown: readonly StudyTask[] = []): Promise<StudyTask[]> {
  if (drafts.length === 0) return []
  const events: OutboxEvent[] = []
  const tasks = drafts.map(draft => {
    const stored = storedTask(draft.id)
    // A day's tasks are listed by the time of their change, so each gets its own.
    const task = taskFromDraft(draft.id ?? randomId(), draft, stored, timeOfChange())
    const event = upsertEvent('task.upsert', task, stored ?? shown.find(({ id }) => id === task.id), taskPayload)
    if (stored && changesNothing(event)) return stored
    if (!stored) trackEvent('task_create')
    else if (task.is_completed && !stored.is_completed) trackEvent('task_complete')
    events.push(event)
    return task
  })
  if (events.length === 0) return tasks
  const saved = await storeTasks(tasks, events)
  commitStudyWrite(saved, state => ({ tasks: tasks.reduce<StudyTask[]>(withRecord, state.tasks) }), events.length)
  return tasks
}

/**
 * Queues a change to tasks. They are first re-read from the database, so that the change does not overwrite an edit from
 * another window.
 */
const inTaskTurn = <T>(ids: readonly (string | undefined)[], change: () => Promise<T>) =>
  inTurn(async () => {
    await Promise.all(ids.map(id => id && takeStoredTask(id)))
    return change()
  })

export const saveTask = (draft: TaskDraft) => inTaskTurn([draft.id], async () => (await putTasks([draft]))[0]!)

/** Stores new tasks. Those that are stored already stay as they are. */
export const addTasks = (drafts: readonly (TaskDraft & { id: string })[]) =>
  inTaskTurn(
    drafts.map(({ id }) => id),
    () => putTasks(drafts.filter(({ id }) => !storedTask(id))),
  )

/** Changes some fields of each task. `change` gets the newest record, so the other fields keep their stored values. */
export const changeTasks = (shown: readonly StudyTask[], change: (draft: TaskDraft) => Partial<TaskDraft>) =>
  inTaskTurn(
    shown.map(({ id }) => id),
    async () => {
      // A routine's task of the day may not be stored yet. Any other missing task was deleted, and must not come back.
      const current = shown.flatMap(task => storedTask(task.id) ?? (storedRoutine(task.routine_id) ? task : []))
      const drafts = current.map(taskToDraft).map(draft => ({ ...draft, ...change(draft) }))
      await putTasks(drafts, current)
    },
  )

export const changeTask = (shown: StudyTask, change: (draft: TaskDraft) => Partial<TaskDraft>) =>
  changeTasks([shown], change)

/** Stores a routine's task of a day, unless it is stored already. */
export const materializeTask = (task: StudyTask) =>
  inTaskTurn([task.id], async () => storedTask(task.id) ?? (await putTasks([taskToDraft(task)]))[0]!)

export const skipTask = (task: StudyTask) => changeTask(task, () => ({ isSkipped: true }))

/** An archived task is a skipped one. */
export const archiveTask = skipTask

export const moveTaskToDay = (task: StudyTask, day: string) =>
  changeTask(task, () => ({ isSkipped: false, isCompleted: false, dueDate: day }))

export const deleteTask = (taskId: string) => deleteTasks([taskId])

/** Deletes tasks in one write, as `putTasks` stores them. */
export function deleteTasks(taskIds: readonly string[]) {
  return inTimerTurn(async now => {
    if (taskIds.length > 0) await deleteStep(taskIds, now)
  })
}

/** Deletes tasks, and the routine that they belong to if it is given. Call it only inside a timer turn. */
async function deleteStep(taskIds: readonly string[], now: number, routineId?: string) {
  const { timer } = read()
  const freed = timer.taskId && taskIds.includes(timer.taskId) ? withTimerChange(timer, noTarget, now) : undefined
  const deletion = (type: string, id: string, record: StudyTask | StudyRoutine | undefined) =>
    makeOutboxEvent(type, id, {}, changeTimeAfter(record?.client_updated_at, timeOfChange()))
  const events = taskIds.map(id => deletion('task.delete', id, storedTask(id)))
  if (routineId) events.push(deletion('routine.delete', routineId, storedRoutine(routineId)))
  const saved = await removeTasks(taskIds, events, freed, routineId)
  commitStudyWrite(
    saved,
    state => ({
      tasks: state.tasks.filter(({ id }) => !taskIds.includes(id)),
      routines: routineId ? state.routines.filter(({ id }) => id !== routineId) : state.routines,
      timer: freed ?? state.timer,
    }),
    events.length,
  )
  if (freed) void setNativeTimerState(freed)
}

/** Takes a task that is done off the timer, unless a round is running on it. The student then chooses anew. */
export function leaveTask(taskId: string) {
  return inTimerTurn(async now => {
    const { timer } = read()
    if (timer.taskId === taskId && !isRoundOn(timer)) await commitTimer({ ...timer, ...noTarget }, now)
  })
}

// Routines

export const storedRoutine = (id: string | null | undefined) => read().routines.find(routine => routine.id === id)

export function saveRoutine(draft: RoutineDraft): Promise<StudyRoutine> {
  return inTurn(async () => {
    const stored = storedRoutine(draft.id)
    const routine = routineFromDraft(draft.id ?? randomId(), draft, stored, timeOfChange())
    const event = upsertEvent('routine.upsert', routine, stored, routinePayload)
    if (stored && changesNothing(event)) return stored
    trackEvent(stored ? 'routine_update' : 'routine_create')
    const saved = await storeRoutine(routine, event)
    commitStudyWrite(saved, ({ routines }) => ({ routines: withRecord(routines, routine) }), 1)
    return routine
  })
}

/**
 * Deletes a routine with its tasks from today on. They are only stored if the student has changed them, and could not be
 * deleted one by one. What is done or begun stays.
 */
export function deleteRoutine(routineId: string) {
  return inTimerTurn(async now => {
    const today = tehranDayKey(now)
    const isComing = (task: StudyTask) =>
      task.routine_id === routineId && task.due_date !== null && task.due_date >= today
    await Promise.all(read().tasks.flatMap(task => (isComing(task) ? takeStoredTask(task.id) : [])))
    const { tasks, timer } = read()
    const untouched = tasks.filter(task => isComing(task) && !isBegun(task, timer))
    await deleteStep(
      untouched.map(({ id }) => id),
      now,
      routineId,
    )
  })
}

const isBegun = (task: StudyTask, timer: TimerState) =>
  task.is_completed ||
  task.focus_seconds > 0 ||
  task.metrics.some(({ done }) => done > 0) ||
  (isRoundOn(timer) && timer.taskId === task.id)

// Preferences

/**
 * A change to the preferences is compared with the stored ones, so it waits until they have been loaded. It also takes
 * the timer's lock, because the timer follows the preferences.
 */
const changeWhenHydrated = async <T>(change: (now: number) => Promise<T>) => {
  await whenStudyHydrated()
  return inTimerTurn(change)
}

/** Thrown where a change that the device could not store would mislead the student, because it can't be sent either. */
const notStored = () => new Error('ذخیره روی این دستگاه ممکن نشد. دوباره امتحان کن.')

async function putPreferences(change: Partial<StudyPreferences>, now: number, mustBeStored = false) {
  const changedAt = changeTimeAfter(read().preferences.updated_at, timeOfChange())
  const dated = { ...change, updated_at: new Date(changedAt).toISOString() }
  const payload = settingsOf(change)
  const before = changedFields(read().preferences, payload)
  const event = { ...makeOutboxEvent('preferences.update', settingsId, payload, changedAt), before }
  if (changesNothing(event)) return
  const saved = await storePreferences(dated, event)
  if (mustBeStored && !saved) throw notStored()
  const preferences = { ...read().preferences, ...dated }
  void setNativeAlertPreferences(preferences)

  const timer = timerUnderPreferences(read().timer, preferences, now)
  commitStudyWrite(saved, { preferences, timer }, 1)
  void setNativeTimerState(timer)
  await storeTimer(timer)
}

/**
 * Saves all preferences except the avatar. Only the values that differ from the store's current ones are applied, so
 * that settings which are loaded or changed while this call waits for its turn are not overwritten.
 */
export async function savePreferences(next: StudyPreferences) {
  const present = read().preferences
  const change = Object.fromEntries(
    Object.entries(settingsOf(next)).filter(([name, value]) => value !== present[name as keyof StudyPreferences]),
  )
  await changeWhenHydrated(now => putPreferences(change, now))
}

/** Does nothing while the timer is running or paused. */
export function setTimerMode(mode: TimerMode) {
  return changeWhenHydrated(async now => {
    const { timer, preferences } = read()
    if (timer.status !== 'idle' || timer.mode === mode) return
    trackEvent(`timer_mode_${mode}`)
    // The settings may have this mode already, if a device that had not heard of them has changed the timer since.
    if (preferences.timer_mode === mode) await commitTimer(timerUnderPreferences(timer, preferences, now), now)
    else await putPreferences({ timer_mode: mode }, now)
  })
}

/** Throws if the device could not store the change. */
export function setPresenceEnabled(enabled: boolean) {
  return changeWhenHydrated(async now => {
    if (read().preferences.presence_enabled === enabled) return
    trackEvent(enabled ? 'presence_on' : 'presence_off')
    await putPreferences({ presence_enabled: enabled }, now, true)
  })
}

export function setCountdownMinutes(minutes: number) {
  const countdownMinutes = clampFocusMinutes(minutes)
  return changeWhenHydrated(async now => {
    const { timer, preferences } = read()
    if (timer.status !== 'idle' || preferences.countdown_minutes === countdownMinutes) return
    await putPreferences({ countdown_minutes: countdownMinutes }, now)
  })
}

/**
 * Saves what differs from the store's current look, for the same reason as `savePreferences`. Throws if the avatar is
 * invalid or the device could not store it.
 */
export async function saveStudyAvatar(look: AvatarConfig) {
  const wanted = avatarSchema.parse(look)
  const present = read().preferences.avatar
  await changeWhenHydrated(async () => {
    const known = read().preferences.avatar
    const avatar = mergeFields(present, wanted, known, true) as AvatarConfig
    const event = makeOutboxEvent('avatar.update', 'study-avatar', avatar)
    const saved = await storePreferences({ avatar }, { ...event, before: changedFields(known, avatar) })
    if (!saved) throw notStored()
    commitStudyWrite(true, ({ preferences }) => ({ preferences: { ...preferences, avatar } }), 1)
  })
}
