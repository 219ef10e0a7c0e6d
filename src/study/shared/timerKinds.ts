import type { IconName } from '@/ui/icons/iconArt'
import type { TimerMode } from '../data/records/preferences'
import type { TimerPhase } from '../data/records/timer'

/** In the order in which they are offered. */
export const timerKinds: readonly { value: TimerMode; label: string; icon: IconName }[] = [
  { value: 'pomodoro', label: 'پومودورو', icon: 'tomato' },
  { value: 'countdown', label: 'تایمر', icon: 'hourglass' },
  { value: 'stopwatch', label: 'کرنومتر', icon: 'timer' },
]

/** In minutes; a countdown of any other length is a custom one. */
export const countdownPresets: readonly number[] = [15, 30, 45, 60, 90]

export const dialPhaseLabels: Record<TimerPhase, string> = {
  focus: 'تمرکز',
  short: 'استراحت',
  long: 'استراحت بلند',
}
