import { type QueryClient, QueryObserver, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { showPage } from '@/core/lock/pageLock'
import { ensureWebPush } from '../../shared/webPush'
import { watchStudyWrites } from '../device/studyChannel'
import { studyOverflow } from '../device/studyConnection'
import { readOutbox } from '../device/studyDatabase'
import { studyWriteStatus } from '../device/writeQueue'
import { keepOngoingNotice, keepWidgetArt, scheduleRemindersOnChange } from '../outside/followStudyStore'
import { hydrateStudyStore } from '../store/studyActions'
import { useStudyStore } from '../store/studyStore'
import { applyNativeTimerState, isNativeReportValid } from '../timer/nativeReports'
import {
  acknowledgeNativeTimerEvents,
  getNativeTimerState,
  type NativeTimerSnapshot,
  onNativeTimerStateChanged,
  setNativeAlertPreferences,
} from '../timer/nativeTimer'
import { tickTimer } from '../timer/timerTick'
import { studyBootstrapQuery } from './bootstrapQuery'
import { isTimerEvent } from './mergeTimer'
import { presenceQueryKey } from './presenceQueryKey'
import { engineClient, pullReply, setEngineClient } from './pullReply'
import { cancelRetry, flushInAnyCase, flushStudyOutbox, isPageHidden } from './sendOutbox'
import { mergeServerReply, reloadStudyStore } from './serverReply'

// This module runs in the background while the app is open. It decides when changes are sent and data is fetched, and
// ticks the timer every second.

const read = useStudyStore.getState
const bootstrapKey = studyBootstrapQuery.queryKey

/** Sends the local changes and refetches the server's study data. */
export function syncStudyNow(client: QueryClient) {
  if (navigator.onLine) void flushStudyOutbox(client)
  return client.invalidateQueries({ queryKey: bootstrapKey })
}

/** The timer asks on every tick while it waits for the server, so a failure is remembered for this long. */
const askPauseMs = 10_000
let unheardAt = Number.NEGATIVE_INFINITY

/** As long as the start of the timer's round is unsent, no other device can have changed the round. */
async function isRoundUnsent() {
  const { sessionId } = read().timer
  return (await readOutbox(10_000)).some(({ type, entity_id }) => type === 'focus.start' && entity_id === sessionId)
}

async function pullTimer() {
  await flushInAnyCase()
  // A merge leaves the timer alone while it has unsent events.
  return !(await readOutbox()).some(isTimerEvent) && (await pullReply(engineClient)) !== null
}

/** Brings the timer up to date with the server, and resolves to whether that succeeded or there is nothing to hear. */
async function hearServer(again = false): Promise<boolean> {
  if (!again && performance.now() - unheardAt < askPauseMs) return false
  try {
    if (await (navigator.onLine ? pullTimer() : isRoundUnsent())) return true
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
  setEngineClient(client)
  void showPage()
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
    observer.subscribe(({ data, dataUpdatedAt }) => void mergeServerReply(data, dataUpdatedAt)),
    studyWriteStatus.subscribe(onWriteStatus),
    studyOverflow.subscribe(() => {
      if (!studyOverflow.isInUse()) onReturn()
    }),
    watchStudyWrites(() => {
      if (!isPageHidden()) void reloadStudyStore()
      void client.invalidateQueries({ queryKey: presenceQueryKey })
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
  void mergeServerReply(known.data, known.dataUpdatedAt)
  void start()

  return () => {
    isOver = true
    for (const end of ends) end()
    navigator.serviceWorker?.removeEventListener('message', onWorkerMessage)
    window.removeEventListener('online', onReturn)
    document.removeEventListener('visibilitychange', onReturn)
  }
}
