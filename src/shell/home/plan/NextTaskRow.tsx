/*
 * Shows the student's next task as one row, or a row that says why there is none. useNextTask
 * supplies the task, today's key and whether data is still awaited. The checks go from a loading
 * placeholder, through a plan that hasn't arrived, to a day that is done or empty. Each of them
 * first requires that there is no next task, so a task already known is shown even while more data
 * is awaited. Apart from the placeholder, a tap on the row opens the planner.
 */
import type { ReactNode } from 'react'
import { dayStatus } from '@/study/data/days/calendar'
import { useStudyStore } from '@/study/data/store/studyStore'
import { useNextTask } from '@/study/planner/nextTask'
import { setPlannerDay } from '@/study/shared/studyPageState'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { detailText, whenText } from './nextTaskTexts'

const kicker = 'کار بعدی'
/**
 * Shared by Row and the loading placeholder, so both are equally high and nothing below moves when
 * the task arrives.
 */
const rowLook = 'flex h-20 w-full items-center gap-3 px-3.5 text-start'

export function NextTaskRow({ onOpenPlanner }: { onOpenPlanner: () => void }) {
  const { awaited, next, today } = useNextTask()
  // Reduces the tasks and routines to one boolean. With a next task it is false at once and
  // dayStatus isn't worked out, as the answer matters only for the row without a task.
  const isDayDone = useStudyStore(({ tasks, routines }) => !next && dayStatus(today, tasks, routines, today) === 'done')
  if (!next && awaited === 'coming') {
    return (
      <div aria-busy className={rowLook}>
        <Skeleton className="size-10" />
        <span className="flex flex-1 flex-col gap-2">
          <Skeleton rounded="full" className="h-3 w-20" />
          <Skeleton rounded="full" className="h-3.5 w-3/5" />
        </span>
      </div>
    )
  }
  // This has to come before the plain !next case, which would otherwise call the day done or empty
  // although the plan hasn't arrived.
  if (!next && awaited === 'unheard') {
    return (
      <Row icon="cloudoff" title="برنامه‌ات هنوز نرسیده" onClick={onOpenPlanner}>
        <Icon name="fwd" size={16} strokeWidth={2.4} className="shrink-0 text-faint" />
      </Row>
    )
  }
  // A missing task now says something about the day itself: a done day gets the check mark, and
  // any other day the invitation to plan.
  if (!next) {
    return (
      <Row
        icon={isDayDone ? 'check' : 'cal'}
        title={isDayDone ? 'امروز: همه انجام شد' : 'هنوز برای امروز چیزی نچیدی'}
        onClick={onOpenPlanner}
      >
        <span className="flex h-8 shrink-0 items-center gap-1 rounded-full bg-brand-quiet px-3 font-extrabold text-[12px] text-brand-text">
          <Icon name="plus" size={14} strokeWidth={2.6} />
          <span className="label-middle">بچین</span>
        </span>
      </Row>
    )
  }

  const { task, day, late } = next
  const when = whenText(next, today)
  const detail = detailText(task)
  const open = () => {
    // Day keys have the form 2027-02-05, so comparing them as text compares the dates. On that day
    // a task for 2027-02-06 moves the planner to its own day before it opens, while a late,
    // undated or current task leaves the planner's day as it is.
    if (day !== null && day > today) setPlannerDay(day)
    onOpenPlanner()
  }
  // The label replaces the visible texts for screen readers, so it repeats the kicker, time, title
  // and detail as one phrase. An empty detail is left out together with its comma.
  return (
    <Row
      icon={late ? 'history' : 'timer'}
      label={`${kicker}، ${when}: ${task.title}${detail && `، ${detail}`}`}
      when={when}
      late={late}
      title={task.title}
      detail={detail}
      onClick={open}
    >
      <Icon name="fwd" size={16} strokeWidth={2.4} className="shrink-0 text-faint" />
    </Row>
  )
}

/**
 * Without a label, the button is named by its visible content. If when or detail is missing or
 * empty, its span isn't rendered.
 */
interface RowProps {
  icon: IconName
  label?: string
  when?: string
  late?: boolean
  title: string
  detail?: string
  onClick: () => void
  /** Rendered at the end of the row. */
  children: ReactNode
}

/**
 * The ember tone of the icon and the time depends on late alone. Rows without a task leave it
 * undefined and get the brand tone.
 */
function Row({ icon, label, when, late, title, detail, onClick, children }: RowProps) {
  const tone = late ? 'text-ember-text' : 'text-brand-text'
  return (
    <button type="button" aria-label={label} onClick={onClick} className={mergeClassNames('press-98', rowLook)}>
      <span
        className={mergeClassNames(
          'grid size-10 shrink-0 place-items-center rounded-vm-md',
          late ? 'bg-ember-quiet' : 'bg-brand-quiet',
          tone,
        )}
      >
        <Icon name={icon} size={20} />
      </span>
      <span className="min-w-0 flex-1">
        <span className="flex gap-1.5 font-bold text-[11px] text-faint">
          {kicker}
          {when && <span className={tone}>{when}</span>}
        </span>
        <span className="block truncate font-extrabold text-[14px] text-ink">{title}</span>
        {detail && <span className="block truncate text-[11.5px] text-mut">{detail}</span>}
      </span>
      {children}
    </button>
  )
}
