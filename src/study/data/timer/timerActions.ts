import { toPersianDigits } from '@/core/format/persian'
import { randomId } from '@/core/randomId'
import { trackEvent } from '@/core/telemetry/telemetry'
import { markLearned } from '@/guides/guideStore'
import { requestNotifyAsk } from '@/ui/device/notifyAsk'
import { showToast } from '@/ui/toast/toast'
import { clearFocusQuizOffer, offerFocusQuiz } from '../afterRound/focusQuizOffer'
import { askNotifyAfterRound } from '../afterRound/notifyAfterRound'
import { tehranDayKey } from '../days/calendar'
import { storeNativeTimerEvents, storeTimer } from '../device/studyDatabase'
import { makeOutboxEvent, type OutboxEvent } from '../records/outboxEvent'
import { clampFocusMinutes, type FocusRules } from '../records/preferences'
import { type FocusSession, type TimerPhase, type TimerState, timerBlocks } from '../records/timer'
import { commitStudyWrite, useStudyStore } from '../store/studyStore'
import { focusLockedSeconds } from './focusLock'
import { type NativeTimerSnapshot, setNativeTimerState } from './nativeTimer'
import { claimRound, type HearServer, isRoundOn, isTakenOver, mayActAlone } from './sharedRound'
import { fireTimerAlert, playTimerCue, timerAlertKey } from './timerAlerts'
import {
  enterTimerPhase,
  isInCheckinWindow,
  isStopwatchFocus,
  nextCheckin,
  nextTimerPhase,
  normalizeTimer,
  phaseDurationSeconds,
  rewardRounds,
  timerElapsedSeconds,
  timerRemainingSeconds,
  withTimerChange,
} from './timerEngine'
import { inTimerTurn } from './timerTurn'

const read = useStudyStore.getState

const iso = (instant: number) => new Date(instant).toISOString()
const wholeMinutes = (seconds: number) => toPersianDigits(Math.round(seconds / 60))

async function commitTimer(next: TimerState, now: number, event?: OutboxEvent, session?: FocusSession) {
  const timer = withTimerChange(read().timer, next, now)
  const saved = await storeTimer(timer, event, session)
  commitStudyWrite(
    saved,
    ({ sessions }) => {
      // The database keeps the first end of a round, and so does the store.
      const isNew = session && !sessions.some(known => known.id === session.id)
      return { timer, sessions: isNew ? [...sessions, session] : sessions }
    },
    event ? 1 : 0,
  )
  void setNativeTimerState(timer)
}

// Choosing the target and the phase, which only an idle timer allows

export function setTimerTarget(
  taskId: string | null,
  book?: { id: number | null; ref: string | null; label: string | null },
) {
  return inTimerTurn(async now => {
    const { timer, tasks } = read()
    if (timer.status !== 'idle') return
    const task = tasks.find(known => known.id === taskId)
    const target = {
      taskId: task?.id ?? null,
      bookId: task?.book_id ?? book?.id ?? null,
      bookRef: task?.book_ref ?? book?.ref ?? null,
      bookLabel: task?.book_label ?? book?.label ?? null,
      topicId: task?.topic_id ?? null,
      topicLabel: task?.topic_label ?? null,
    }
    await commitTimer({ ...timer, ...target }, now)
  })
}

export function setTimerPhase(phase: TimerPhase) {
  return inTimerTurn(async now => {
    const { timer, preferences } = read()
    if (timer.status === 'idle') await commitTimer(enterTimerPhase(timer, phase, preferences), now)
  })
}

// Starting and pausing

export async function startTimer({ cue = true } = {}) {
  const before = read()
  if (cue && before.timer.status !== 'running') playTimerCue('start', before.preferences)
  await inTimerTurn(startTimerStep)
  const { timer } = read()
  if (before.timer.status === 'idle' && timer.status === 'running' && timer.phase === 'focus') requestNotifyAsk('focus')
}

async function startTimerStep(now: number) {
  const { timer, tasks, rules } = read()
  if (timer.status === 'running') return
  const isFocus = timer.phase === 'focus'
  const isNew = timer.status === 'idle'
  if (isNew && isFocus) clearFocusQuizOffer()

  const elapsedSeconds = timerElapsedSeconds(timer, now)
  const endsAt = iso(now + 1000 * Math.max(0, timer.durationSeconds - elapsedSeconds))
  const next: TimerState = {
    ...timer,
    ...(isNew ? timerBlocks(rules) : {}),
    status: 'running',
    elapsedSeconds,
    taskId: tasks.some(task => task.id === timer.taskId) ? timer.taskId : null,
    checkedBlocks: timer.checkedBlocks + (isInCheckinWindow(timer) ? 1 : 0),
    checkinMissed: false,
    startedAt: timer.startedAt ?? iso(now),
    segmentStartedAt: iso(now),
    endsAt,
    sessionId: isFocus ? (timer.sessionId ?? randomId()) : timer.sessionId,
    finalizedSessionId: null,
  }

  if (!isFocus) trackEvent('break_start')
  else if (!isNew) trackEvent('focus_resume')
  else {
    trackEvent('focus_start')
    if (timer.mode !== 'pomodoro') trackEvent(`focus_start_${timer.mode}`)
  }
  claimRound()
  await commitTimer(next, now, isFocus ? startEvent(next, isNew, now) : undefined)
}

function startEvent(timer: TimerState, isNew: boolean, now: number) {
  const { taskId, bookId, topicId, mode, durationSeconds, startedAt, endsAt } = timer
  if (!isNew) {
    const resumed = { elapsed_seconds: timer.elapsedSeconds, at: iso(now), ends_at: endsAt }
    return makeOutboxEvent('focus.resume', timer.sessionId!, resumed, now)
  }
  const plan = mode === 'stopwatch' ? {} : { planned_seconds: durationSeconds, ends_at: endsAt }
  const started = { task_id: taskId, book_id: bookId, topic_id: topicId, mode, ...plan, started_at: startedAt }
  return makeOutboxEvent('focus.start', timer.sessionId!, started, now)
}

/**
 * Starts a round of the given length, to match that of somebody in the study room. A stopwatch ignores the length.
 * Returns false if the timer is already running or paused.
 */
export async function startStudyTogether(minutes: number): Promise<boolean> {
  const isReady = await inTimerTurn(async now => {
    const { timer, preferences } = read()
    if (timer.status !== 'idle') return false
    const focus = timer.phase === 'focus' ? timer : enterTimerPhase(timer, 'focus', preferences)
    const durationSeconds = 60 * clampFocusMinutes(minutes)
    await commitTimer(timer.mode === 'stopwatch' ? focus : { ...focus, durationSeconds }, now)
    trackEvent('study_together_start')
    return true
  })
  if (isReady) await startTimer()
  return isReady
}

export async function pauseTimer() {
  const { timer, preferences } = read()
  if (timer.status === 'running') playTimerCue('pause', preferences)
  await inTimerTurn(async now => {
    const current = read().timer
    if (current.status !== 'running') return
    // A round whose time is up is finished by the next tick. The press lets that happen without the server, or the
    // button would be dead on a device that only saw the round and has no network.
    if (timerRemainingSeconds(current, now) <= 0) return claimRound()
    trackEvent('focus_pause')
    await pauseTimerStep(now, timerElapsedSeconds(current, now), false)
  })
}

async function pauseTimerStep(now: number, elapsedSeconds: number, checkinMissed: boolean) {
  const { timer } = read()
  const paused: TimerState = {
    ...timer,
    status: 'paused',
    elapsedSeconds,
    checkinMissed,
    segmentStartedAt: null,
    endsAt: null,
  }
  const event =
    timer.phase === 'focus' && timer.sessionId
      ? makeOutboxEvent('focus.pause', timer.sessionId, { elapsed_seconds: elapsedSeconds, at: iso(now) }, now)
      : undefined
  await commitTimer(paused, now, event)
}

export function confirmCheckin() {
  return inTimerTurn(async now => {
    const { timer } = read()
    const checkin = nextCheckin(timer)
    if (!checkin || now < checkin.dueAt || !timer.sessionId) return
    trackEvent('focus_checkin')
    claimRound()
    const event = makeOutboxEvent('focus.checkin', timer.sessionId, { block: checkin.block, at: iso(now) }, now)
    await commitTimer({ ...timer, checkedBlocks: checkin.block }, now, event)
  })
}

export function resetTimer() {
  return inTimerTurn(async now => {
    const { timer, preferences } = read()
    const isFocus = timer.phase === 'focus'
    if (isFocus && timer.status !== 'idle') trackEvent('focus_reset')
    const cancelled = { elapsed_seconds: timerElapsedSeconds(timer, now), at: iso(now) }
    const event =
      isFocus && timer.sessionId ? makeOutboxEvent('focus.cancel', timer.sessionId, cancelled, now) : undefined
    const fresh = enterTimerPhase(timer, timer.phase, preferences)
    await commitTimer({ ...fresh, sessionId: null, finalizedSessionId: timer.sessionId }, now, event)
  })
}

// Finishing

/**
 * Ends the current phase. With `expired`, it only does so if the stored timer has really run out, since another window
 * may have paused or finished it. With `autoStart` false, the break never starts by itself.
 */
export function finishTimerPhase(expired = false, autoStart = true): Promise<void> {
  return expired ? settleTimer(autoStart) : inTimerTurn(now => finishTimerStep(now, false, autoStart))
}

async function finishTimerStep(now: number, expired: boolean, autoStart: boolean) {
  const { timer, preferences, tasks } = read()
  const isFocus = timer.phase === 'focus'
  if (timer.status === 'idle' || (isFocus && timer.sessionId === timer.finalizedSessionId)) return

  // The end may be noticed late, after the page was closed or asleep. The phase still ended when its time ran out.
  const endedAt = timer.endsAt ? Math.min(now, Date.parse(timer.endsAt)) : now
  const elapsedSeconds = expired ? timer.durationSeconds : timerElapsedSeconds(timer, now)
  const isComplete = elapsedSeconds >= timer.durationSeconds
  const rounds = rewardRounds(timer, elapsedSeconds)
  const isEarned = isComplete || rounds > 0
  if (isFocus) trackEvent(isEarned ? 'focus_complete' : 'focus_stop_early')
  if (isFocus && elapsedSeconds > 0) markLearned('focus')

  const phase = timer.mode === 'pomodoro' && isFocus && !isComplete ? 'short' : nextTimerPhase(timer, preferences)
  const next: TimerState = {
    ...enterTimerPhase(timer, phase, preferences),
    completedFocuses: timer.completedFocuses + (isFocus && isComplete ? 1 : 0),
    finalizedSessionId: isFocus ? timer.sessionId : null,
  }
  const round =
    isFocus && timer.sessionId ? finishedRound(timer, timer.sessionId, elapsedSeconds, rounds, endedAt) : null
  await commitTimer(next, now, round?.event, round?.session)

  if (isFocus && isEarned) {
    offerFocusQuiz(timer, tehranDayKey(endedAt))
    askNotifyAfterRound(timer)
  }
  const task = isFocus && elapsedSeconds >= 60 ? tasks.find(known => known.id === timer.taskId) : undefined
  if (task?.metrics.length && !task.is_completed) useStudyStore.setState({ metricPrompt: { taskId: task.id } })
  if (expired) announceEnd(timer, phase)

  const breakIsOver = endedAt + 1000 * phaseDurationSeconds(phase, preferences) <= now
  // This must not be awaited: `startTimer` is queued behind the current change, so awaiting it would deadlock.
  if (autoStart && phase !== 'focus' && preferences.auto_start_breaks && !breakIsOver) void startTimer({ cue: false })
}

function finishedRound(timer: TimerState, sessionId: string, elapsedSeconds: number, rounds: number, endedAt: number) {
  const lockedSeconds = Math.min(elapsedSeconds, focusLockedSeconds(sessionId, endedAt))
  const payload = {
    elapsed_seconds: elapsedSeconds,
    at: iso(endedAt),
    ...(lockedSeconds > 0 ? { locked_seconds: lockedSeconds } : {}),
  }
  const event = makeOutboxEvent('focus.complete', sessionId, payload, endedAt)
  const session: FocusSession = {
    id: sessionId,
    bookId: timer.bookId,
    bookRef: timer.bookRef,
    elapsedSeconds,
    isFullPomodoro: rounds > 0,
    rounds,
    completedAt: iso(endedAt),
    syncEventId: event.id,
    synced: false,
  }
  return { event, session }
}

function endTexts(timer: TimerState, next: TimerPhase) {
  if (timer.phase !== 'focus') return { title: 'استراحت تموم شد', body: 'بریم سراغ دور بعد؟' }
  if (timer.mode === 'countdown') return { title: 'تایمر تموم شد', body: 'آفرین! یه نفس تازه کن.' }
  if (timer.mode === 'stopwatch')
    return { title: 'کرنومتر به سقفش رسید', body: 'چهار ساعت تمرکز؛ حالا یه استراحت حسابی.' }
  const body = next === 'long' ? 'آفرین! وقت استراحت بلنده.' : 'آفرین! یه استراحت کوتاه.'
  return { title: 'دور تمرکز تموم شد', body }
}

function announceEnd(timer: TimerState, next: TimerPhase) {
  const kind = timer.phase === 'focus' ? 'focus' : 'break'
  fireTimerAlert(kind, timerAlertKey(timer, kind), read().preferences, endTexts(timer, next))
  if (timer.mode !== 'countdown' || timer.phase !== 'focus') return
  showToast('تایمر تموم شد', {
    id: 'countdown-done',
    description: 'یه کم دیگه مونده؟',
    action: { label: '+۵ دقیقه', onClick: () => void extendCountdown(5) },
  })
}

async function extendCountdown(minutes: number) {
  const isReady = await inTimerTurn(async now => {
    const { timer } = read()
    if (timer.status !== 'idle' || timer.mode !== 'countdown') return false
    await commitTimer({ ...timer, durationSeconds: 60 * minutes }, now)
    return true
  })
  if (isReady) await startTimer()
}

/** Ends the phase at the student's request. If a focus round earns no reward, a toast explains why. */
export async function endRound() {
  const round = await inTimerTurn(async now => {
    const { timer, rules } = read()
    await finishTimerStep(now, false, true)
    return { timer, rules, elapsedSeconds: timerElapsedSeconds(timer, now) }
  })
  const { timer, rules, elapsedSeconds } = round
  if (timer.phase !== 'focus' || timer.status === 'idle') return
  const isRewarded = isStopwatchFocus(timer)
    ? rewardRounds(timer, elapsedSeconds) > 0
    : elapsedSeconds >= timer.durationSeconds
  if (isRewarded) return
  const minutes = toPersianDigits(Math.floor(elapsedSeconds / 60))
  showToast(elapsedSeconds < 60 ? 'دور تمرکز تموم شد' : `${minutes} دقیقه تمرکز ثبت شد`, {
    description: isStopwatchFocus(timer)
      ? `آفرین از ${toPersianDigits(rules.block_minutes)} دقیقه به بعد`
      : `آفرین فقط برای دور کامل ${wholeMinutes(timer.durationSeconds)} دقیقه‌ای`,
  })
}

// The passing of time

/** Returns the check-in whose deadline passed without an answer before the stopwatch ran out, or null. */
function missedCheckin(timer: TimerState, now: number) {
  const checkin = nextCheckin(timer)
  const endsAt = timer.endsAt ? Date.parse(timer.endsAt) : Number.POSITIVE_INFINITY
  return checkin && now >= checkin.deadline && checkin.deadline <= endsAt ? checkin : null
}

/** Returns true if the timer has to be paused or ended without the student. */
export const isTimerDue = (timer: TimerState, now: number) =>
  timer.status === 'running' && (missedCheckin(timer, now) !== null || timerRemainingSeconds(timer, now) <= 0)

/**
 * Pauses the timer at a missed check-in, or finishes a phase whose time is up. Both are checked again inside the turn,
 * because another window may have acted first. A hidden window that could not read the stored timer does nothing, since
 * the student may have paused it in another window.
 */
const settleTimer = (autoStart: boolean) =>
  inTimerTurn(async (now, isKnown) => {
    const { timer, preferences } = read()
    if (timer.status !== 'running' || (!isKnown && document.hidden)) return

    const missed = missedCheckin(timer, now)
    if (missed) {
      trackEvent('focus_checkin_missed')
      await pauseTimerStep(now, missed.boundary, true)
      fireTimerAlert('checkin', timerAlertKey(timer, 'checkin', -missed.block), preferences, {
        title: 'کرنومتر ایستاد',
        body: `سر ${wholeMinutes(missed.boundary)} دقیقه جواب ندادی؛ هر وقت برگشتی ادامه بده.`,
      })
    } else if (timerRemainingSeconds(timer, now) <= 0) {
      await finishTimerStep(now, true, autoStart)
    }
  })

/** What this window saw at its last tick. It is used to notice that the clock was set back, and to recover. */
let lastLook = { at: 0, elapsedSeconds: 0, updatedAt: 0 }

/**
 * Restarts the running segment from the elapsed time of the last tick, so that the student loses no minutes when the
 * device's clock is set back. It does nothing if the timer has changed since, for example because another window has
 * already corrected it.
 */
const keepCount = () =>
  inTimerTurn(async now => {
    const { timer } = read()
    const { elapsedSeconds, updatedAt } = lastLook
    if (timer.updatedAt !== updatedAt) return
    const endsAt = iso(now + 1000 * (timer.durationSeconds - elapsedSeconds))
    await commitTimer({ ...timer, elapsedSeconds, segmentStartedAt: iso(now), endsAt }, now)
  })

let settling = false

function settle(change: () => Promise<void>) {
  settling = true
  change().finally(() => {
    settling = false
  })
}

/**
 * The engine calls this every second. Browsers throttle the calls in a hidden window, but that only delays when an end
 * is noticed: the recorded times come from stored instants, not from counting ticks. Without `hearServer`, the server
 * counts as out of reach.
 */
export function tickTimer(hearServer: HearServer = async () => false) {
  const now = Date.now()
  const { timer, preferences } = read()
  if (timer.status !== 'running' || settling) return

  if (timer.updatedAt === lastLook.updatedAt && now < lastLook.at - 1000) return settle(keepCount)
  lastLook = { at: now, elapsedSeconds: timerElapsedSeconds(timer, now), updatedAt: timer.updatedAt }

  if (isTimerDue(timer, now)) {
    return settle(async () => {
      if (await mayActAlone(timer, hearServer)) await settleTimer(true)
    })
  }
  const checkin = nextCheckin(timer)
  if (!checkin || now < checkin.dueAt) return
  fireTimerAlert('checkin', timerAlertKey(timer, 'checkin', checkin.block), preferences, {
    title: 'هنوز داری می‌خونی؟',
    body: `${wholeMinutes(checkin.boundary)} دقیقه گذشت؛ بزن «ادامه می‌دم» تا حساب بشه.`,
  })
}

// Updates from the server and the native timer

export function setFocusRules(rules: FocusRules) {
  if (JSON.stringify(rules) !== JSON.stringify(read().rules)) useStudyStore.setState({ rules })
}

function sessionOfNativeEvent(event: OutboxEvent, timer: TimerState): FocusSession {
  const { elapsed_seconds, rounds, planned_seconds, at } = event.payload
  const elapsedSeconds = Number(elapsed_seconds) || 0
  const earned = typeof rounds === 'number' && rounds >= 0 ? rounds : undefined
  const plannedSeconds = Number(planned_seconds) || timer.focusDurationSeconds
  return {
    id: event.entity_id,
    bookId: timer.bookId,
    bookRef: timer.bookRef,
    elapsedSeconds,
    isFullPomodoro: (earned ?? 0) > 0 || elapsedSeconds >= plannedSeconds,
    ...(earned === undefined ? {} : { rounds: earned }),
    completedAt: typeof at === 'string' ? at : event.occurred_at,
    syncEventId: event.id,
    synced: false,
  }
}

/** Returns true if the native timer only reports that the round ran out or that its check-in was missed. */
const isAutomatic = ({ state, events }: NativeTimerSnapshot, timer: TimerState) =>
  events.every(({ type, entity_id, payload }) => {
    const hasRunOut = type === 'focus.complete' && Number(payload.elapsed_seconds) >= timer.durationSeconds
    return entity_id === timer.sessionId && (hasRunOut || (type === 'focus.pause' && state?.checkinMissed))
  })

/**
 * The native timer ends and pauses a round without asking the server, so the question is asked here. Resolves to false
 * if its report must be discarded, because the student has paused or confirmed the round on another device, or may
 * have.
 */
export async function isNativeReportValid(report: NativeTimerSnapshot, hearServer: HearServer): Promise<boolean> {
  const before = read().timer
  const last = report.events.at(-1)
  if (!last || !isRoundOn(before) || !isAutomatic(report, before)) return true
  if (!(await mayActAlone(before, hearServer))) return false
  const { timer } = read()
  if (!isRoundOn(timer) || timer.sessionId !== before.sessionId) return true
  // The few seconds allow for the rounding of two devices.
  const at = Date.parse(last.occurred_at) + 5000
  return timer.status === 'running' && (timerRemainingSeconds(timer, at) <= 0 || missedCheckin(timer, at) !== null)
}

/**
 * Stores what the Android app's timer did while the web view was asleep. Returns the ids of the events that the native
 * timer may now delete, which are none unless the write was committed.
 */
export function applyNativeTimerState({ state, events }: NativeTimerSnapshot): Promise<string[]> {
  return inTimerTurn(async () => {
    const known = read()
    const sent = state && normalizeTimer(state)
    const timer = sent && sent.updatedAt > known.timer.updatedAt ? sent : known.timer
    // The native timer still holds the result of events that `isNativeReportValid` has rejected.
    if (!events.length && (timer === known.timer || isTakenOver(known.timer))) return []

    if (events.some(({ type }) => type === 'focus.resume' || type === 'focus.checkin')) claimRound()
    const completions = events.filter(event => event.type === 'focus.complete')
    const sessions = completions.map(event => sessionOfNativeEvent(event, timer))
    // Rounds that are already completed here stay as they are, and the database queues no second event for them.
    const saved = await storeNativeTimerEvents(timer, events, sessions)
    const fresh = saved ? sessions.filter(session => !known.sessions.some(other => other.id === session.id)) : []
    const queued = saved ? events.length - sessions.length + fresh.length : 0
    commitStudyWrite(saved, state => ({ timer, sessions: [...state.sessions, ...fresh] }), queued)
    return saved ? events.map(event => event.id) : []
  })
}
