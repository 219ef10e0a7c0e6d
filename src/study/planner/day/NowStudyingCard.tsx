import { trackEvent } from '@/core/telemetry/telemetry'
import { buttonClasses } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import type { AgendaItem } from '../../data/days/calendar'
import type { TimerState } from '../../data/records/timer'
import { shownTimer, useStudyStore } from '../../data/store/studyStore'
import { setStudyView } from '../../shared/studyPageState'
import { freeStudyLabel } from '../data/studyLog'
import { nextOnAgenda } from '../nextTask'
import { usePlanner } from '../plannerContext'
import { TimerReadout } from '../task/TimerReadout'
import { roundsLengthText } from '../task/taskTexts'

const cardLook = 'press-98 flex items-center gap-2.5 rounded-vm-lg p-2.5 ps-3 text-start inset-ring'

interface NowStudyingCardProps {
  /** Today's, with what is overdue. */
  agenda: readonly AgendaItem[]
  roundMinutes: number
}

/** Shows the timer while it is on, and otherwise offers to start the next task on today's agenda. */
export function NowStudyingCard({ agenda, roundMinutes }: NowStudyingCardProps) {
  const timer = useStudyStore(shownTimer)
  if (timer.status !== 'idle') return <RunningTimer timer={timer} />
  const next = nextOnAgenda(agenda, timer.taskId)
  return next && <NextTask {...next} roundMinutes={roundMinutes} />
}

function RunningTimer({ timer }: { timer: TimerState }) {
  const title = useStudyStore(state => state.tasks.find(task => task.id === timer.taskId)?.title)
  const isBreak = timer.phase !== 'focus'
  const focusLabel = timer.status === 'paused' ? 'مکث کردی' : 'الان داری می‌خونی'
  return (
    <button
      type="button"
      onClick={() => {
        trackEvent('planner_to_timer')
        setStudyView('timer')
      }}
      className={mergeClassNames(
        cardLook,
        isBreak ? 'bg-info/10 text-info inset-ring-info/35' : 'bg-brand/12 text-brand-text inset-ring-brand-mark/40',
      )}
    >
      <span className="min-w-0 flex-1">
        <span className="block font-bold text-[11px]">{isBreak ? 'استراحت' : focusLabel}</span>
        <span className="block truncate font-extrabold text-[14px] text-ink">
          {title ?? timer.bookLabel ?? freeStudyLabel}
        </span>
      </span>
      <span className="font-black text-[18px]">
        <TimerReadout />
      </span>
      <Badge className="bg-ink/8 py-1 text-ink">
        تایمر
        <Icon name="fwd" size={11} strokeWidth={2.8} />
      </Badge>
    </button>
  )
}

function NextTask({ task, overdue, roundMinutes }: AgendaItem & { roundMinutes: number }) {
  const { busy, play } = usePlanner()
  const rounds = Math.max(1, task.estimated_pomodoros - task.completed_pomodoros)
  return (
    <button
      type="button"
      disabled={busy}
      onClick={() => {
        trackEvent('planner_start_next')
        play(task)
      }}
      className={mergeClassNames(cardLook, 'bg-ink/4 inset-ring-line disabled:opacity-60')}
    >
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5 text-[11px] text-mut">
          <span className="font-extrabold text-brand-text">کار بعدی</span>
          {overdue && <span className="font-bold text-ember-text">عقب‌افتاده</span>}
          <span className="size-0.75 rounded-full bg-faint" />
          {roundsLengthText(rounds, roundMinutes)}
        </span>
        <span className="block truncate font-extrabold text-[14px] text-ink">{task.title}</span>
      </span>
      <span className={buttonClasses({ size: 'sm', pill: true })}>
        <Icon name="play" size={14} />
        <span className="label-middle">شروع</span>
      </span>
    </button>
  )
}
