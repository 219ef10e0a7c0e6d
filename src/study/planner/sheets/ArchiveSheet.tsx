import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { takingRow } from '@/ui/activity/strayTaps'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { relativeDayLabel } from '../../data/days/calendar'
import type { StudyTask } from '../../data/records/tasks'
import { deleteTask, moveTaskToDay } from '../../data/store/studyActions'
import { useStudyStore } from '../../data/store/studyStore'
import { AwaitedPlan } from '../AwaitedPlan'
import type { PlannerData } from '../data/usePlannerData'
import { MovingTasks } from '../task/MovingTasks'
import { archivedTasks } from './archivedTasks'

interface ArchiveSheetProps {
  open: boolean
  data: PlannerData
  onClose: () => void
}

export function ArchiveSheet({ open, data, onClose }: ArchiveSheetProps) {
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title="بایگانی" maxHeight="85%" layer={120}>
      <SheetHeader title="بایگانی" onClose={onClose} />
      <ArchiveList {...data} />
    </StudyDrawer>
  )
}

function ArchiveList({ today, awaited }: PlannerData) {
  const tasks = archivedTasks(useStudyStore(state => state.tasks))
  return (
    <ScrollColumn className="gap-3 overflow-x-hidden px-4.5">
      <p className="text-[12px] text-mut leading-relaxed">
        کارهایی که کنار گذاشتی؛ تو هیچ روزی نیستن و عقب‌افتاده هم حساب نمی‌شن. هر کدوم رو خواستی برگردون.
      </p>
      <MovingTasks tasks={tasks} leaveTo={{ x: -40 }}>
        {task => <ArchivedTask task={task} today={today} />}
      </MovingTasks>
      {tasks.length === 0 && awaited && <AwaitedPlan state={awaited} />}
      {tasks.length === 0 && !awaited && (
        <EmptyState
          visual={<Icon name="archive" size={32} className="text-faint" />}
          title="بایگانی خالیه"
          body="کار عقب‌افتاده‌ای رو که دیگه نمی‌خوای، با «بایگانی» بفرست اینجا."
        />
      )}
    </ScrollColumn>
  )
}

function ArchivedTask({ task, today }: { task: StudyTask; today: string }) {
  function restore() {
    trackEvent('planner_archive_restore')
    void moveTaskToDay(task, today)
  }

  return (
    <div data-final className="flex items-center gap-2 rounded-vm-lg bg-ink/4 p-2.5 ps-3">
      <Icon name="archive" size={18} className="shrink-0 text-faint" />
      <div className="min-w-0 flex-1">
        <p className="wrap-anywhere line-clamp-2 font-extrabold text-[13.5px] text-ink">{task.title}</p>
        <p className="text-[11.5px] text-mut">
          {task.due_date ? `برای ${relativeDayLabel(task.due_date, today)} بود` : 'بی‌تاریخ'}
          {task.completed_pomodoros > 0 && `، ${toPersianDigits(task.completed_pomodoros)} دور خونده بودی`}
        </p>
      </div>
      <Button
        size="sm"
        variant="tonal"
        pill
        className="px-3"
        icon={<Icon name="undo" size={14} />}
        onClick={takingRow(restore)}
      >
        برگردون
      </Button>
      <IconButton
        label={`حذف ${task.title}`}
        tone="plain"
        size={36}
        className="text-danger"
        onClick={takingRow(() => void deleteTask(task.id))}
      >
        <Icon name="trash" size={17} />
      </IconButton>
    </div>
  )
}
