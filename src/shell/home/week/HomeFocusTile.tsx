/*
 * Shows the study timer as a tile with the avatar's scene, a state chip and a clock, and opens the
 * timer when pressed. The outer component reads the store and chooses word, colour and activity
 * from the timer's status and phase. The inner one follows the clock and draws the digits, the
 * note and the progress bar in the same colour.
 */
import { FramedAvatarScene } from '@/avatar/scene/FramedAvatarScene'
import { toPersianDigits } from '@/core/format/persian'
import { clockTimeText } from '@/core/format/times'
import type { TimerState } from '@/study/data/records/timer'
import { shownTimer, useStudyStore } from '@/study/data/store/studyStore'
import { useTimerClock } from '@/study/timer/useTimerClock'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './homeFocusTile.module.css'
import { RollingClock } from './RollingClock'

const states = {
  paused: { word: 'مکث', color: 'var(--vm-faint)', activity: 'paused' },
  focus: { word: 'در جریان', color: 'var(--vm-brand-mark)', activity: 'focus' },
  break: { word: 'استراحت', color: 'var(--vm-info)', activity: 'break' },
} as const

/** Shows the running or paused timer with the student's avatar at the desk. */
export function HomeFocusTile({ onOpen }: { onOpen: () => void }) {
  // `shownTimer` is used instead of the store's `timer` field, because a timer that was just
  // stopped sits in `stoppedTimer` until the server answers.
  const timer = useStudyStore(shownTimer)
  const avatar = useStudyStore(state => state.preferences.avatar)
  const isRunning = timer.status === 'running'
  // Paused wins over the phase, so a paused break reads as paused. Otherwise any phase but 'focus'
  // counts as a break.
  const { word, color, activity } =
    states[timer.status === 'paused' ? 'paused' : timer.phase === 'focus' ? 'focus' : 'break']
  return (
    <button
      type="button"
      onClick={onOpen}
      className="press-96 relative flex min-w-0 flex-1 flex-col justify-end overflow-clip rounded-vm-xl bg-surf text-start shadow-vm-card"
    >
      <span className={css.scene}>
        <FramedAvatarScene config={avatar} activity={activity} animated={isRunning} crop={[0, 0, 240, 200]} />
      </span>
      <span className={css.chip}>
        <span className={mergeClassNames(css.dot, isRunning && 'vm-live')} style={{ background: color }} />
        {word}
      </span>
      <TileClock timer={timer} color={color} />
    </button>
  )
}

/** The clock is a separate component, so that the scene doesn't re-render every second. */
function TileClock({ timer, color }: { timer: TimerState; color: string }) {
  const { display, ringLeft, ringTotal, countUp, block } = useTimerClock(timer)
  // Screen readers get this text because the rolling digits are hidden from them. Minutes are
  // rounded up, so 61 seconds left are read as 2 minutes and the last seconds as 1, not 0.
  const minutes = `${toPersianDigits(Math.ceil(display / 60))} دقیقه ${countUp ? 'گذشته' : 'مانده'}`
  // The bar shrinks with the time left: 300 of 1500 seconds scale it to 0.2. A total of 0 gives a
  // full bar instead of a division by zero, and the ratio is capped at 1 so that the fill can't
  // outgrow its track.
  return (
    <span className={css.texts}>
      <span className="flex items-baseline justify-between gap-1">
        <span className="font-bold text-[11.5px] text-mut">تمرکز</span>
        <span className="truncate font-semibold text-[10.5px] text-faint">{noteOf(timer, countUp, block)}</span>
      </span>
      <span className="sr-only">{minutes}</span>
      <RollingClock seconds={display} />
      <span className="mt-1 h-0.75 overflow-hidden rounded-full bg-line-strong">
        <span
          className={css.fill}
          style={{ background: color, transform: `scaleX(${ringTotal ? Math.min(1, ringLeft / ringTotal) : 1})` }}
        />
      </span>
    </span>
  )
}

/**
 * Counting up is tested first, so such a timer shows its block number even while paused. A timer
 * that counts down shows that it is stopped or, if its end is known, the time at which it ends.
 */
function noteOf({ status, endsAt }: TimerState, countUp: boolean, block: number) {
  if (countUp) return `بلوک ${toPersianDigits(block)}`
  if (status === 'paused') return 'متوقف'
  return endsAt ? `تا ${clockTimeText(endsAt)}` : null
}
