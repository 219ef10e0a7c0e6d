import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { markLearned } from '@/guides/guideStore'
import { showToast } from '@/ui/toast/toast'
import { askAboutTask } from '../afterRound/askAboutTask'
import { offerFocusQuiz } from '../afterRound/focusQuizOffer'
import { askNotifyAfterRound } from '../afterRound/notifyAfterRound'
import { tehranDayKey } from '../days/calendar'
import type { TimerPhase, TimerState } from '../records/timer'
import { useStudyStore } from '../store/studyStore'
import { bookedMinutes, finishedRound } from './finishedRound'
import { missedHere } from './sharedRound'
import { hearBeforeStop, pauseTimerStep, startTimer } from './timerActions'
import { fireTimerAlert, timerAlertKey, wholeMinutes } from './timerAlerts'
import {
  enterTimerPhase,
  isOldBreak,
  isPausedOvernight,
  isStopwatchFocus,
  leaveBreak,
  missedCheckin,
  nextTimerPhase,
  phaseDurationSeconds,
  rewardRounds,
  studiedUntil,
  timerElapsedSeconds,
  timerRemainingSeconds,
} from './timerEngine'
import { commitTimer, inTimerTurn } from './timerTurn'

// A phase ends when the student says so or when its time is up. This module ends it in both cases, and sees to what
// follows: the stored round, the alert, the quiz offer and the break.

const read = useStudyStore.getState

/**
 * Ends the current phase. With `expired`, it only does so if the stored timer has really run out, since another window
 * may have paused or finished it. With `autoStart` false, the break never starts by itself.
 */
export async function finishTimerPhase(expired = false, autoStart = true): Promise<void> {
  if (expired) return settleTimer(autoStart)
  await hearBeforeStop()
  return inTimerTurn(async now => {
    await stopAtMissedCheckin(now)
    await finishTimerStep(now, false, autoStart)
  })
}

async function stopAtMissedCheckin(now: number) {
  const missed = missedHere(read().timer, now)
  if (missed) await pauseTimerStep(now, missed)
}

/**
 * Pauses the timer at a missed check-in, or finishes a phase whose time is up. Both are checked again inside the turn,
 * because another window may have acted first. A hidden window that could not read the stored timer does nothing, since
 * the student may have paused it in another window.
 */
export const settleTimer = (autoStart: boolean) =>
  inTimerTurn(async (now, isKnown) => {
    const { timer, preferences } = read()
    if (timer.status !== 'running' || (!isKnown && document.hidden)) return

    const missed = missedCheckin(timer, now)
    if (missed) {
      await pauseTimerStep(now, missed)
      fireTimerAlert('checkin', timerAlertKey(timer, 'checkin', -missed.block), preferences, {
        title: 'کرنومتر ایستاد',
        body: `سر ${wholeMinutes(missed.boundary)} دقیقه جواب ندادی؛ هر وقت برگشتی ادامه بده.`,
      })
    } else if (timerRemainingSeconds(timer, now) <= 0) {
      await finishTimerStep(now, true, autoStart)
    }
  })

async function finishTimerStep(now: number, expired: boolean, autoStart: boolean) {
  const before = read()
  const { timer, preferences } = before
  const isFocus = timer.phase === 'focus'
  if (timer.status === 'idle' || (isFocus && timer.sessionId === timer.finalizedSessionId)) return

  // The end may be noticed late, after the page was closed or asleep. The phase still ended when its time ran out, and a
  // round that was paused over night ended in the evening.
  const isResting = timer.status === 'paused' && !isPausedOvernight(timer, now)
  const endedAt = isResting ? now : studiedUntil(timer, now)
  const elapsedSeconds = expired ? timer.durationSeconds : timerElapsedSeconds(timer, now)
  const isComplete = elapsedSeconds >= timer.durationSeconds
  const rounds = rewardRounds(timer, elapsedSeconds)
  const isEarned = isComplete || rounds > 0
  if (isFocus) trackEvent(isEarned ? 'focus_complete' : 'focus_stop_early')
  if (isFocus && elapsedSeconds > 0) markLearned('focus')

  const phase = timer.mode === 'pomodoro' && isFocus && !isComplete ? 'short' : nextTimerPhase(timer, preferences)
  const following: TimerState = {
    ...enterTimerPhase(timer, phase, preferences),
    completedFocuses: timer.completedFocuses + (isFocus && isComplete ? 1 : 0),
    finalizedSessionId: isFocus ? timer.sessionId : null,
    // A break belongs to the day of its round, which may have run out yesterday.
    updatedAt: endedAt,
  }
  const next = isOldBreak(following, now) ? leaveBreak(following, preferences) : following
  const round =
    isFocus && timer.sessionId ? finishedRound(timer, timer.sessionId, elapsedSeconds, studiedUntil(timer, now)) : null
  await commitTimer(next, now, round ? { ...round.event, isAutomatic: expired } : undefined, round?.session)

  if (isFocus && isEarned) {
    offerFocusQuiz(timer, tehranDayKey(endedAt))
    askNotifyAfterRound(timer)
  }
  if (isFocus) askAboutTask(before, elapsedSeconds, rounds)
  if (expired) announceEnd(timer, phase)

  const breakIsOver = endedAt + 1000 * phaseDurationSeconds(phase, preferences) <= now
  // This must not be awaited: `startTimer` is queued behind the current change, so awaiting it would deadlock.
  if (autoStart && phase !== 'focus' && preferences.auto_start_breaks && !breakIsOver) void startTimer({ cue: false })
}

function endTexts(timer: TimerState, next: TimerPhase) {
  if (timer.phase !== 'focus') return { title: 'استراحت تموم شد', body: 'بریم سراغ دور بعد؟' }
  if (timer.mode === 'countdown') return { title: 'تایمر تموم شد', body: 'آفرین! یه نفس تازه کن.' }
  if (timer.mode === 'stopwatch')
    return { title: 'کرنومتر به سقفش رسید', body: 'چهار ساعت تمرکز؛ حالا یه استراحت حسابی.' }
  const body = next === 'long' ? 'آفرین! وقت استراحت بلنده.' : 'آفرین! یه استراحت کوتاه.'
  return { title: 'دور تمرکز تموم شد', body }
}

/** Rings for the end of a phase, once. */
export function ringEnd(timer: TimerState, next = nextTimerPhase(timer, read().preferences)) {
  const kind = timer.phase === 'focus' ? 'focus' : 'break'
  fireTimerAlert(kind, timerAlertKey(timer, kind), read().preferences, endTexts(timer, next))
}

function announceEnd(timer: TimerState, next: TimerPhase) {
  ringEnd(timer, next)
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
  await hearBeforeStop()
  const round = await inTimerTurn(async now => {
    await stopAtMissedCheckin(now)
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
  showToast(bookedMinutes(elapsedSeconds), {
    description: isStopwatchFocus(timer)
      ? `آفرین از ${toPersianDigits(rules.block_minutes)} دقیقه به بعد`
      : `آفرین فقط برای دور کامل ${wholeMinutes(timer.durationSeconds)} دقیقه‌ای`,
  })
}
