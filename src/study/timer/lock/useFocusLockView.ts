import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { toPersianDigits } from '@/core/format/persian'
import type { TimerState } from '../../data/records/timer'
import { shownTimer, useStudyStore } from '../../data/store/studyStore'
import { focusLockShare, isFocusLockAvailable, useFocusLockStore } from '../../data/timer/focusLock'
import { timerElapsedSeconds } from '../../data/timer/timerEngine'

export interface FocusLockView {
  /** Without it no screen says anything of the lock. */
  offered: boolean
  /** What a locked minute earns, as a multiple. */
  times: number
  /** The locked percentage from which the whole round earns that much. */
  full: number
  on: boolean
  waiting: boolean
  wanted: boolean
  settingOff: boolean
  sessionId: string | null
  /** A focus round runs or is paused. */
  live: boolean
  /** The locked part of the round, from 0 to 1. */
  share: number
  /** The whole round earns the multiple. */
  whole: boolean
}

export const timesText = (times: number) => (times === 2 ? 'دو برابر' : `${toPersianDigits(times)} برابر`)

export const focusSessionId = ({ phase, sessionId }: TimerState) => (phase === 'focus' ? sessionId : null)

const roundSeconds = (timer: TimerState) =>
  timer.mode === 'stopwatch' ? timerElapsedSeconds(timer) : timer.durationSeconds

// Nothing shows less than half a percent, and finer steps would draw the screens anew all the time.
const halfPercents = (share: number) => Math.floor(200 * share) / 200

export function useFocusLockView(): FocusLockView {
  const isEnabled = useFeatureFlag('focus_lock')
  const timer = useStudyStore(shownTimer)
  const { lock_multiplier: times, lock_full_percent: full } = useStudyStore(state => state.rules)
  const wanted = useFocusLockStore(state => state.wanted)
  const isPinned = useFocusLockStore(state => state.pin !== 'none')
  const asking = useFocusLockStore(state => state.asking)
  const settingOff = useFocusLockStore(state => state.settingOff)
  const sessionId = focusSessionId(timer)
  // The ledger is written every other second while the lock holds.
  const share = useFocusLockStore(({ ledger }) => halfPercents(focusLockShare(ledger, sessionId, roundSeconds(timer))))
  return {
    offered: isEnabled && times > 1 && isFocusLockAvailable(),
    times,
    full,
    on: wanted && isPinned,
    waiting: wanted && asking,
    wanted,
    settingOff: wanted && settingOff,
    sessionId,
    live: timer.phase === 'focus' && timer.status !== 'idle',
    share,
    whole: full < 100 && 100 * share >= full,
  }
}
