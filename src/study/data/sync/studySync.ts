import { type QueryClient, QueryObserver, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { apiFetch } from '@/core/api/apiFetch'
import { isOwnerSignedIn, whenSessionClaimed } from '@/core/owner/accountOwner'
import { wait } from '@/core/time/wait'
import { applyRewards } from '@/economy/rewards'
import { ensureWebPush } from '../../shared/notifications'
import type { OfflineSnapshot } from '../device/deviceRecord'
import { watchStudyWrites } from '../device/studyChannel'
import { readOutbox } from '../device/studyDatabase'
import { studyWriteQueue, studyWriteStatus } from '../device/writeQueue'
import { keepOngoingNotice, keepWidgetArt, scheduleRemindersOnChange } from '../outside/followStudyStore'
import type { OutboxEvent } from '../records/outboxEvent'
import { type StudyBootstrap, syncResultSchema } from '../records/replies'
import type { TimerState } from '../records/timer'
import { hydrateStudyStore } from '../store/studyActions'
import { takeStoredTimer, useStudyStore } from '../store/studyStore'
import {
  acknowledgeNativeTimerEvents,
  getNativeTimerState,
  type NativeTimerSnapshot,
  onNativeTimerStateChanged,
  setNativeAlertPreferences,
} from '../timer/nativeTimer'
import {
  applyNativeTimerState,
  finishTimerPhase,
  isNativeReportValid,
  isTimerDue,
  tickTimer,
} from '../timer/timerActions'
import { fetchStudyBootstrap, studyBootstrapQuery } from './bootstrapQuery'
import { applyBootstrap, applySyncResult, isPartialUpdate } from './merge'
import { isRoundKnown, isTimerEvent, unsentPause } from './mergeTimer'
import { applyServerSnapshot, mergeServerRecord, noteSyncedRecord, reloadStudyStore } from './serverRecord'
import { withStudySyncLock } from './syncLock'

// This module keeps the device's study data in sync with the server. An event is only removed from the outbox after the
// server has acknowledged it.

const read = useStudyStore.getState

const bootstrapKey = studyBootstrapQuery.queryKey
const presenceKey = ['study', 'presence']

const isPageHidden = () => document.hidden

// Sending

/** The query client of the running engine. Sync responses are written into its cache, where screens read them. */
let engineClient: QueryClient | undefined

let flushing: Promise<void> | null = null
/** A flush was asked for during the running one, which may have read the outbox before that caller's write. */
let isAskedAgain = false
let failures = 0
let retry: ReturnType<typeof setTimeout> | undefined

/**
 * Sends the oldest batch of outbox events and schedules the next batch if more remain. Resolves when this batch is done
 * and never rejects: a failure schedules a retry while the device is online. Concurrent calls share one flush, and a
 * hidden page starts none.
 */
export function flushStudyOutbox(client = engineClient): Promise<void> {
  return !flushing && isPageHidden() ? Promise.resolve() : flushInAnyCase(client)
}

/** Works like `flushStudyOutbox`, but also while the page is hidden. */
function flushInAnyCase(client = engineClient): Promise<void> {
  isAskedAgain = flushing !== null
  if (flushing) return flushing
  let isMoreLeft = false
  const send = async () => {
    await whenSessionClaimed()
    await withStudySyncLock(async () => {
      isMoreLeft = await sendOldestEvents(client)
    })
  }
  flushing = send().then(
    () => {
      flushing = null
      if (isMoreLeft || isAskedAgain) setTimeout(() => flushStudyOutbox(client))
    },
    () => {
      flushing = null
      retryLater(client)
    },
  )
  return flushing
}

/**
 * Sends one batch, and returns true if more events are waiting. It throws if the outbox got no shorter, so that the
 * next attempt comes after a pause.
 */
async function sendOldestEvents(client?: QueryClient): Promise<boolean> {
  if (!isOwnerSignedIn()) return false
  // The timer is read first. If a merge then removes a pause, the batch can't hold that pause beside the merged timer.
  await takeStoredTimer()
  const { timer } = read()
  let events = await readOutbox()
  if (needsReview(timer, events)) {
    if (!(await pullStudyRecord(client))) throw new Error('The outbox could not be reviewed')
    events = await readOutbox()
  }
  if (isStartLate(timer, events)) {
    const record = await fetchStudyBootstrap()
    if (!isOwnerSignedIn()) return false
    // If the server knows the round, only the answer to its start was lost, and another device may have changed it.
    if (!isRoundKnown(timer, record)) await finishTimerPhase(true)
    events = await readOutbox()
  }
  if (!events.length) {
    read().setPendingCount(0)
    return false
  }
  const sentAt = Date.now()
  const reply = syncResultSchema.parse(
    await apiFetch('/api/v1/study/sync', {
      method: 'POST',
      body: { events: events.map(({ createdAt, ...event }) => event) },
    }),
  )
  // The student may have signed out during the request. The response must not refill the wiped device.
  if (!isOwnerSignedIn()) return false
  const { acked_event_ids, rewards, afarin, ...record } = reply
  applyRewards(rewards, afarin, sentAt)
  const snapshot = await applySyncResult(reply)
  void showRecord(record, snapshot, client)
  void client?.invalidateQueries({ queryKey: presenceKey })

  const acknowledged = new Set(acked_event_ids)
  if (!events.some(event => acknowledged.has(event.id))) throw new Error('The server acknowledges none of the events')
  if (!snapshot) throw new Error('The response could not be merged')
  failures = 0
  cancelRetry()
  return snapshot.pendingCount > 0
}

/** A pause that is younger than this is the student's latest act on any device. */
const freshPauseMs = 10_000

/**
 * Returns true if the batch holds an event that could undo what the student did on another device. Merging the server's
 * data first completes or removes such events.
 */
function needsReview(timer: TimerState, events: OutboxEvent[]) {
  const pause = unsentPause(timer, events)
  const isDoubtful = pause && (timer.checkinMissed || Date.now() - Date.parse(pause.occurred_at) > freshPauseMs)
  return isDoubtful || events.some(isPartialUpdate)
}

/**
 * Returns true if the batch holds the start of a round whose time is up. If the student has since begun another round
 * elsewhere, the server will name that one as open, so this round's minutes must be stored before its start is sent.
 */
const isStartLate = (timer: TimerState, events: OutboxEvent[]) =>
  isTimerDue(timer, Date.now()) &&
  events.some(({ type, entity_id }) => type === 'focus.start' && entity_id === timer.sessionId)

function retryLater(client?: QueryClient) {
  if (retry || !navigator.onLine) return
  const delayMs = Math.min(60_000, 1000 * 2 ** failures) * (0.75 + 0.5 * Math.random())
  failures = Math.min(failures + 1, 6)
  retry = setTimeout(() => {
    retry = undefined
    void flushStudyOutbox(client)
  }, Math.round(delayMs))
}

function cancelRetry() {
  clearTimeout(retry)
  retry = undefined
}

const signOutLimitMs = 10_000

/**
 * Tries to send the whole outbox before a sign-out wipes the device. It gives up when a flush makes no progress, and
 * stops waiting after `signOutLimitMs`.
 */
export async function sendAllStudyEvents() {
  const late = wait(signOutLimitMs)
  await Promise.race([late, sendWhileTaken()])
}

async function sendWhileTaken() {
  await studyWriteQueue.drained()
  for (let waiting = await readWaiting(); waiting.length; ) {
    // Sending must go on even if the page has been hidden meanwhile, because the wipe will delete what is left.
    await flushInAnyCase()
    const left = await readWaiting()
    if (left.length >= waiting.length) return
    waiting = left
  }
}

const readWaiting = () => readOutbox(1_000_000)

/** Tries once more to send the outbox, and returns how many changes are still unsent. */
export async function countUnsentStudyEvents(): Promise<number> {
  try {
    await sendAllStudyEvents()
    // A snapshot accompanies every timer change, so it is not counted as a change of its own.
    return (await readWaiting()).filter(event => event.type !== 'timer.snapshot').length
  } catch {
    // The outbox can't be read, so the count that this window has kept is the best there is.
    return read().pendingCount
  }
}

// Receiving

/** Sends the local changes and refetches the server's study data. */
export function syncStudyNow(client: QueryClient) {
  if (navigator.onLine) void flushStudyOutbox(client)
  return client.invalidateQueries({ queryKey: bootstrapKey })
}

/** Hands a response, and the result of merging it, to the store and the query cache. */
function showRecord(record: StudyBootstrap, snapshot: OfflineSnapshot | null, client?: QueryClient) {
  const shown = applyServerSnapshot(snapshot)
  if (snapshot) noteSyncedRecord(record)
  client?.setQueryData(bootstrapKey, record)
  return shown
}

/**
 * Fetches and merges the server's data, also in a hidden page. It bypasses the query, which may answer with a request
 * that began before the device went to sleep. Throws if the request fails, and returns false if nothing was merged.
 */
async function pullStudyRecord(client?: QueryClient): Promise<boolean> {
  const record = await fetchStudyBootstrap()
  if (!isOwnerSignedIn()) return false
  const snapshot = await applyBootstrap(record)
  await showRecord(record, snapshot, client)
  return snapshot !== null
}

/** The timer asks on every tick while it waits for the server, so a failure is remembered for this long. */
const askPauseMs = 10_000
let unheardAt = Number.NEGATIVE_INFINITY

/** Brings the timer up to date with the server, and resolves to whether that succeeded. */
async function hearServer(): Promise<boolean> {
  if (!navigator.onLine || performance.now() - unheardAt < askPauseMs) return false
  try {
    // A merge leaves the timer alone while it has unsent events.
    await flushInAnyCase()
    if (!(await readOutbox()).some(isTimerEvent) && (await pullStudyRecord(engineClient))) return true
  } catch {
    // The server is out of reach, which is an answer too.
  }
  unheardAt = performance.now()
  return false
}

const tick = () => tickTimer(hearServer)

async function takeNativeTimer(snapshot: NativeTimerSnapshot) {
  const isValid = await isNativeReportValid(snapshot, hearServer)
  await acknowledgeNativeTimerEvents(
    isValid ? await applyNativeTimerState(snapshot) : snapshot.events.map(({ id }) => id),
  )
}

// The engine

interface SyncManager {
  register(tag: string): Promise<void>
}

/**
 * Registers a background sync, where the browser supports it. When the network is back, the service worker then tells
 * the open windows to flush the outbox.
 */
async function registerOutboxBackgroundSync() {
  try {
    const worker = (await navigator.serviceWorker?.ready) as { sync?: SyncManager } | undefined
    await worker?.sync?.register('orvane-study-outbox')
  } catch {}
}

/** Runs the study engine. Only the root screen may call this hook. */
export function useStudySync() {
  const client = useQueryClient()
  useEffect(() => startStudyEngine(client), [client])
}

/**
 * Loads the stored data, then keeps the timer ticking and the study data in sync with the server, other windows and the
 * Android app. Returns its cleanup.
 */
export function startStudyEngine(client: QueryClient): () => void {
  let isOver = false
  engineClient = client
  const flush = () => flushStudyOutbox(client)
  const refetch = () => client.invalidateQueries({ queryKey: bootstrapKey })

  async function start() {
    await hydrateStudyStore()
    void setNativeAlertPreferences(read().preferences)
    const native = await getNativeTimerState()
    if (isOver) return
    if (native) await takeNativeTimer(native)
    tick()
    await flush()
    void ensureWebPush()
  }

  function onReturn() {
    if (isPageHidden()) return
    unheardAt = Number.NEGATIVE_INFINITY
    void reloadStudyStore()
    tick()
    if (navigator.onLine) void flush()
    void refetch()
  }

  function onWorkerMessage({ data }: MessageEvent) {
    if (data?.type === 'ORVANE_STUDY_SYNC') void flush()
  }

  let wasBusy = false
  async function onWriteStatus({ pending, busy, failed }: { pending: number; busy: boolean; failed: boolean }) {
    if (failed) useStudyStore.setState({ storageAvailable: false })
    if (busy && !wasBusy) {
      wasBusy = true
      useStudyStore.setState({ storageBusy: true })
    } else if (wasBusy && !pending) {
      wasBusy = false
      useStudyStore.setState({ storageBusy: false })
      await reloadStudyStore()
      await flush()
    }
  }

  const observer = new QueryObserver(client, { ...studyBootstrapQuery, notifyOnChangeProps: ['data'] })
  const ticking = setInterval(tick, 1000)
  const nativeChanges = onNativeTimerStateChanged(async snapshot => {
    await takeNativeTimer(snapshot)
    await flush()
  })
  const ends = [
    keepWidgetArt(),
    keepOngoingNotice(),
    scheduleRemindersOnChange(),
    observer.subscribe(({ data, dataUpdatedAt }) => void mergeServerRecord(data, dataUpdatedAt)),
    studyWriteStatus.subscribe(onWriteStatus),
    watchStudyWrites(() => {
      if (!isPageHidden()) void reloadStudyStore()
      void client.invalidateQueries({ queryKey: presenceKey })
    }),
    useStudyStore.subscribe(({ pendingCount, timer }, before) => {
      const isNew = pendingCount !== before.pendingCount || timer.updatedAt !== before.timer.updatedAt
      if (!isNew || !(pendingCount > 0 || timer.updatedAt > 0)) return
      void registerOutboxBackgroundSync()
      if (navigator.onLine) void flush()
    }),
    () => clearInterval(ticking),
    cancelRetry,
    () => void nativeChanges.then(handle => handle?.remove()),
  ]
  navigator.serviceWorker?.addEventListener('message', onWorkerMessage)
  window.addEventListener('online', onReturn)
  document.addEventListener('visibilitychange', onReturn)
  const known = observer.getCurrentResult()
  void mergeServerRecord(known.data, known.dataUpdatedAt)
  void start()

  return () => {
    isOver = true
    for (const end of ends) end()
    navigator.serviceWorker?.removeEventListener('message', onWorkerMessage)
    window.removeEventListener('online', onReturn)
    document.removeEventListener('visibilitychange', onReturn)
  }
}
