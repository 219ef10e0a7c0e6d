import { useStudyStore } from '../store/studyStore'
import { ringEnd, settleTimer } from './finishPhase'
import { noteLook, secondsBeforeSetBack } from './lastLook'
import { type HearServer, isEndAwaited, mayActAlone } from './sharedRound'
import { fireTimerAlert, timerAlertKey, wholeMinutes } from './timerAlerts'
import { isOldBreak, isTimerDue, leaveBreak, nextCheckin } from './timerEngine'
import { commitTimer, inTimerTurn } from './timerTurn'

// This module watches the passing of time while the timer runs, and acts when something is due.

const read = useStudyStore.getState

/** Stores the count that the turn has restored after the clock was set back. */
const keepCount = () =>
  inTimerTurn(async now => {
    const { timer } = read()
    if (secondsBeforeSetBack(timer, now) !== null) await commitTimer(timer, now)
  })

/** The change counts as old as the break, so that it never replaces what was since done on another device. */
const leaveOldBreak = () =>
  inTimerTurn(async now => {
    const { timer, preferences } = read()
    if (isOldBreak(timer, now)) await commitTimer(leaveBreak(timer, preferences), timer.updatedAt)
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
 * is noticed: the recorded times come from stored instants, not from counting ticks. Without `hearServer`, there is
 * nothing to hear.
 */
export function tickTimer(hearServer: HearServer = async () => true) {
  const now = Date.now()
  const { timer, preferences } = read()
  if (settling) return
  if (isOldBreak(timer, now)) return settle(leaveOldBreak)
  if (timer.status !== 'running') return

  if (secondsBeforeSetBack(timer, now) !== null) {
    return settle(async () => {
      // If the app was closed meanwhile, the server may know of more minutes.
      await mayActAlone(timer, hearServer)
      await keepCount()
    })
  }
  noteLook(timer, now)

  // Whoever watches the clock here is told in time, although the end may not be booked yet.
  if (isEndAwaited(timer, now)) return ringEnd(timer)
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
