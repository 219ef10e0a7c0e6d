import { trackEvent } from '@/core/telemetry/telemetry'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { tehranDayKey } from '../../data/days/calendar'
import type { StudyTask } from '../../data/records/tasks'
import { archiveTask, moveTaskToDay } from '../../data/store/studyActions'

/** The three ways to be rid of an overdue task. */
export function LateActions({ task, onDone }: { task: StudyTask; onDone: () => void }) {
  function bringToToday() {
    trackEvent('planner_late_today')
    void moveTaskToDay(task, tehranDayKey())
  }

  function archive() {
    trackEvent('planner_late_archive')
    void archiveTask(task)
  }

  return (
    <div className="flex flex-wrap gap-1.5 px-2.5 pt-2 pb-1">
      <TaskQuickAction icon="check" label="انجامش دادم" tone="brand" onClick={onDone} />
      <TaskQuickAction icon="cal" label="بیار برای امروز" tone="ember" onClick={bringToToday} />
      <TaskQuickAction icon="archive" label="بایگانی" tone="faint" onClick={archive} />
    </div>
  )
}

const tones = {
  brand: 'bg-brand/16 text-brand-text',
  ember: 'bg-ember/14 text-ember-text',
  faint: 'text-mut inset-ring inset-ring-line-strong',
}

interface TaskQuickActionProps {
  icon: IconName
  label: string
  tone: keyof typeof tones
  onClick: () => void
}

export const TaskQuickAction = ({ icon, label, tone, onClick }: TaskQuickActionProps) => (
  <button
    type="button"
    onClick={onClick}
    className={mergeClassNames(
      'press-95 flex h-8 shrink-0 items-center gap-1 rounded-full px-2.5 font-extrabold text-[11.5px]',
      tones[tone],
    )}
  >
    <Icon name={icon} size={13} strokeWidth={2.4} />
    <span className="label-middle">{label}</span>
  </button>
)
