import { randomId } from '@/core/randomId'
import { trackEvent } from '@/core/telemetry/telemetry'
import { requestNotifyAsk } from '@/ui/device/notifyAsk'
import { showToast } from '@/ui/toast/toast'
import { clearFocusQuizOffer } from '../afterRound/focusQuizOffer'
import { makeOutboxEvent } from '../records/outboxEvent'
import { clampFocusMinutes } from '../records/preferences'
import { type TimerPhase, type TimerState, timerBlocks } from '../records/timer'
import { shownTimer, useStudyStore } from '../store/studyStore'
import { bookedMinutes, finishedRound } from './finishedRound'
import { claimRound, isTakenOver, missedHere, whenServerAsked } from './sharedRound'
import { playTimerCue } from './timerAlerts'
import {
  type CheckinWindow,
  enterTimerPhase,
  isInCheckinWindow,
  iso,
  isPausedOvernight,
  isTimerDue,
  nextCheckin,
  pausedTimer,
  timerElapsedSeconds,
  timerRemainingSeconds,
} from './timerEngine'
import { commitTimer, inTimerTurn } from './timerTurn'

// This module holds what the student does with the timer, except for ending a phase. That is in finishPhase, because a
// phase also ends when its time is up.

const read = useStudyStore.getState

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
  const shown = shownTimer(before)
  const isStopping = shown !== before.timer
  if (cue && shown.status !== 'running') playTimerCue('start', before.preferences)
  if (isStopping) {
    useStudyStore.setState({ stoppedTimer: null })
    await whenServerAsked()
  }
  // If she has just paused the timer, it goes on after that. If she has ended the round, no other one begins by itself.
  await inTimerTurn(async now => {
    if (!isStopping || read().timer.status === 'paused') await startTimerStep(now)
  })
  const { timer } = read()
  if (before.timer.status === 'idle' && timer.status === 'running' && timer.phase === 'focus') requestNotifyAsk('focus')
}

async function startTimerStep(now: number) {
  if (isPausedOvernight(read().timer, now)) await bookPausedRound(now)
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
    pausedAt: null,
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

/** Ends a round that was paused on an earlier day, so that its minutes count for that day. */
async function bookPausedRound(now: number) {
  const { timer, preferences } = read()
  const { sessionId, elapsedSeconds, pausedAt } = timer
  const round = sessionId ? finishedRound(timer, sessionId, elapsedSeconds, pausedAt!) : null
  const next = { ...enterTimerPhase(timer, 'focus', preferences), finalizedSessionId: sessionId }
  await commitTimer(next, now, round?.event, round?.session)
  showToast(bookedMinutes(elapsedSeconds))
}

export function startEvent(timer: TimerState, isNew: boolean, now: number) {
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

/**
 * Call it before the student pauses or ends a phase, and not inside a timer turn. If a check-in seems to be missed or the
 * time to be up, it lets the server answer first: she may have confirmed or paused the round on another device, and would
 * lose minutes or gain some that she never studied. Meanwhile the screens show a timer that stands.
 */
export async function hearBeforeStop() {
  const { timer } = read()
  const now = Date.now()
  if (!isTimerDue(timer, now)) return
  useStudyStore.setState({ stoppedTimer: pausedTimer(timer, timerElapsedSeconds(timer, now), now) })
  if (!isTakenOver(timer)) await whenServerAsked()
}

export async function pauseTimer() {
  const { timer, preferences } = read()
  if (timer.status === 'running') playTimerCue('pause', preferences)
  await hearBeforeStop()
  await inTimerTurn(async now => {
    const current = read().timer
    if (current.status !== 'running') return
    // A round whose time is up is finished by the next tick. The press lets that happen without the server, or the
    // button would be dead on a device that only saw the round and has no network.
    if (timerRemainingSeconds(current, now) <= 0) return claimRound()
    await pauseTimerStep(now, missedHere(current, now))
  })
}

/** Pauses the timer for the student, or at the check-in that she has missed. Call it only inside a timer turn. */
export async function pauseTimerStep(now: number, missed: CheckinWindow | null) {
  const { timer } = read()
  const elapsedSeconds = missed?.boundary ?? timerElapsedSeconds(timer, now)
  trackEvent(missed ? 'focus_checkin_missed' : 'focus_pause')
  const paused = { ...pausedTimer(timer, elapsedSeconds, missed?.dueAt ?? now), checkinMissed: missed !== null }
  const event =
    timer.phase === 'focus' && timer.sessionId
      ? makeOutboxEvent('focus.pause', timer.sessionId, { elapsed_seconds: elapsedSeconds, at: iso(now) }, now)
      : undefined
  await commitTimer(paused, now, event && { ...event, isAutomatic: missed !== null })
}

export async function confirmCheckin() {
  // The question is still on the screen while a device that has just woken asks the server.
  if (missedHere(read().timer, Date.now())) await hearBeforeStop()
  return inTimerTurn(async now => {
    const missed = missedHere(read().timer, now)
    if (missed) await pauseTimerStep(now, missed)
    const { timer } = read()
    // It is too late for an answer, but she is here again, so the round goes on from the check-in.
    if (timer.checkinMissed) return startTimerStep(now)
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
