import { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'
import { useStudyStore } from '../store/studyStore'
import { ringEnd, settleTimer } from './finishPhase'
import { type HearServer, isEndAwaited, mayActAlone } from './sharedRound'
import { fireTimerAlert, timerAlertKey, wholeMinutes } from './timerAlerts'
import { iso, isTimerDue, nextCheckin, timerElapsedSeconds } from './timerEngine'
import { commitTimer, inTimerTurn } from './timerTurn'

// This module watches the passing of time while the timer runs, and acts when something is due.

const read = useStudyStore.getState

const lookKey = 'study.timer.last-look'
const lookSchema = z.object({ at: z.number(), elapsedSeconds: z.number(), updatedAt: z.number() })

/**
 * What this window saw at its last tick. It is used to notice that the clock was set back, and to recover. A copy is
 * kept each minute, because that can also happen while the app is closed.
 */
let lastLook = readStored(lookKey, lookSchema) ?? { at: 0, elapsedSeconds: 0, updatedAt: 0 }

function noteLook(look: typeof lastLook) {
  const minuteOf = ({ elapsedSeconds }: typeof lastLook) => Math.floor(elapsedSeconds / 60)
  if (look.updatedAt !== lastLook.updatedAt || minuteOf(look) !== minuteOf(lastLook)) writeStored(lookKey, look)
  lastLook = look
}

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
  noteLook({ at: now, elapsedSeconds: timerElapsedSeconds(timer, now), updatedAt: timer.updatedAt })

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
