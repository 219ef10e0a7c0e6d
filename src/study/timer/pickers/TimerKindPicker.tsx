/*
 * Lets the student switch the kind of timer and, below that, its phase or length. The timer and
 * preferences come in as props and changes go out through store actions, so the controls show a
 * new choice only once it comes back in the props. Each change first passes the guard. The
 * stopwatch has no length, so it shows a note on the check-ins instead.
 */
import { toPersianDigits } from '@/core/format/persian'
import { SegmentedControl } from '@/ui/controls/SegmentedControl'
import { Icon } from '@/ui/icons/Icon'
import type { StudyPreferences } from '../../data/records/preferences'
import type { TimerState } from '../../data/records/timer'
import { setCountdownMinutes, setTimerMode } from '../../data/store/studyActions'
import { setTimerPhase } from '../../data/timer/timerActions'
import { guardTimerPhase } from '../../shared/timerGuard'
import { countdownPresets, dialPhaseLabels, timerKinds } from '../../shared/timerKinds'
import { DurationChip } from './DurationChip'
import { DurationRow } from './DurationRow'

interface TimerKindPickerProps {
  timer: TimerState
  preferences: StudyPreferences
  checkinMinutes: number
  /** Opens the sheet for a length of the student's own. */
  onCustom: () => void
}

/**
 * Built once when the module loads, as the labels depend on no props.
 */
const segments = timerKinds.map(({ value, label, icon }) => ({
  value,
  label: (
    <span className="flex items-center justify-center gap-1.5">
      <Icon name={icon} size={16} strokeWidth={2.1} className="shrink-0" />
      <span className="label-middle truncate">{label}</span>
    </span>
  ),
}))

const minutesText = (minutes: number) => `${toPersianDigits(minutes)}′`

/** The kind of timer and how long it runs. Nothing of it changes while a round is under way. */
export function TimerKindPicker({ timer, preferences, checkinMinutes, onCustom }: TimerKindPickerProps) {
  const { mode } = timer
  const { countdown_minutes: countdown } = preferences
  // With a countdown of 37 minutes and no such preset, no preset chip is on; the custom chip is
  // pressed and shows the 37 itself.
  const isPreset = countdownPresets.includes(countdown)
  // The literal types kept by as const let each phase serve both as a key of the labels and as an
  // argument of setTimerPhase.
  const phases = [
    { phase: 'focus', minutes: preferences.focus_minutes },
    { phase: 'short', minutes: preferences.short_break_minutes },
    { phase: 'long', minutes: preferences.long_break_minutes },
  ] as const

  // A truthy answer from the guard means the change is held back. The custom length goes through
  // here too, so its sheet doesn't open when the guard objects. The action's result is dropped, as
  // nothing here waits for it.
  function change(apply: () => unknown) {
    if (!guardTimerPhase(timer)) void apply()
  }

  // The three modes exclude one another, so at most one row of chips or the note is shown under
  // the control.
  return (
    <div className="flex flex-col gap-3">
      <SegmentedControl
        aria-label="نوع تایمر"
        tone="brand"
        segments={segments}
        value={mode}
        onChange={kind => change(() => setTimerMode(kind))}
      />
      {mode === 'pomodoro' && (
        <DurationRow key={mode} minutes={countdown}>
          {phases.map(({ phase, minutes }) => (
            <DurationChip key={phase} on={timer.phase === phase} onClick={() => change(() => setTimerPhase(phase))}>
              {`${dialPhaseLabels[phase]} ${minutesText(minutes)}`}
            </DurationChip>
          ))}
        </DurationRow>
      )}
      {mode === 'countdown' && (
        <DurationRow key={mode} minutes={countdown}>
          {countdownPresets.map(minutes => (
            <DurationChip
              key={minutes}
              on={minutes === countdown}
              onClick={() => change(() => setCountdownMinutes(minutes))}
            >
              {minutesText(minutes)}
            </DurationChip>
          ))}
          <DurationChip on={!isPreset} icon="edit" onClick={() => change(onCustom)}>
            {isPreset ? 'دلخواه' : minutesText(countdown)}
          </DurationChip>
        </DurationRow>
      )}
      {mode === 'stopwatch' && (
        <p className="flex min-h-9 items-center justify-center gap-1.5 text-[12px] text-faint">
          <Icon name="info" size={15} className="shrink-0" />
          <span className="label-middle">
            {`از صفر می‌شمره؛ هر ${toPersianDigits(checkinMinutes)} دقیقه می‌پرسیم هنوز هستی`}
          </span>
        </p>
      )}
    </div>
  )
}
