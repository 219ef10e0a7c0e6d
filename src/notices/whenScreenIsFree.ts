import { flushSync } from 'react-dom'
import { openDrawerCount } from '@/core/history/drawerHistory'
import { useNavStack } from '@/core/nav/navStack'
import { isTimedQuestionOpen } from '@/core/timedQuestion'
import { isWriting } from '@/core/typedText'
import { isRewardShowing } from '@/economy/rewards'
import { getActiveTour } from '@/guides/tour/tourEngine'

const nextWaitMs = 1000

const isTutorOver = () => useNavStack.getState().stack.at(-1)?.kind === 'ai'

/** True while the student must not lose sight of the screen. Only what she has asked for may cover it then. */
export const mustStayInSight = () => isRewardShowing() || isTimedQuestionOpen()

/** A sheet takes the focus, so it would also swallow what the student is writing, as beside a docked tutor. */
const isScreenFree = () =>
  !getActiveTour() &&
  openDrawerCount() === 0 &&
  !isTutorOver() &&
  !mustStayInSight() &&
  !document.hidden &&
  !isWriting()

/**
 * Calls `run` once, when a sheet may open by itself: while neither a tour, a sheet, the tutor nor a reward is on the
 * screen, and the student looks at it without writing or answering against a clock. Returns a function that cancels it.
 */
export function whenScreenIsFree(run: () => void, firstWaitMs = 2400) {
  const attempt = () => {
    // Another sheet may be waiting for the same moment, and has to find this one open.
    if (isScreenFree()) flushSync(run)
    else timer = setTimeout(attempt, nextWaitMs)
  }
  let timer = setTimeout(attempt, firstWaitMs)
  return () => clearTimeout(timer)
}
