import { useState } from 'react'
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useTodayKey } from '@/study/data/days/today'
import { addPlanTasks, planTaskIds, type SuggestedPlanTask, useOpenTasksByDay } from '@/study/planner/data/planTasks'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { CounselPlan } from '../counselPlan'
import { PlanDaysView } from './PlanDaysView'
import { PlanRoadmap } from './PlanRoadmap'
import { type KeptTasks, keptTaskOf, minutesOf } from './planDays'
import { minutesToRounds } from './planTexts'

interface CounselPlanCardProps {
  plan: CounselPlan
  /** The message that brought the plan. Its tasks are known by it, so that applying it twice adds them once. */
  messageId: string
  onAdded: () => void
  onOpenPlanner: () => void
  /** Asks for a new plan. */
  onRefresh?: () => void
  /** Opens what the plan was built on. */
  onEditBasis?: () => void
}

/** A plan that the counsellor suggests. Nothing changes in the planner until the student applies it. */
export function CounselPlanCard(props: CounselPlanCardProps) {
  const { plan, messageId, onAdded, onOpenPlanner, onRefresh, onEditBasis } = props
  const { title, days, phases, added, basis } = plan
  const today = useTodayKey()
  const items = days.flatMap(day => day.items)
  const replaced = items.flatMap(({ replaces }) => replaces)
  const replacedIds = [...new Set(replaced.map(({ id }) => id))]
  const open = useOpenTasksByDay(added ? [] : days.map(({ date }) => date))
  const planned = tasksOf(plan)
  // The plan's own tasks may be in the planner already, from an attempt that was cut short.
  const notKept = new Set([...replacedIds, ...planTaskIds(messageId, planned)])
  const kept: KeptTasks = new Map(
    [...open].map(([date, tasks]) => [date, tasks.filter(({ id }) => !notKept.has(id)).map(keptTaskOf)]),
  )
  const [progress, setProgress] = useState<'idle' | 'applying' | 'failed'>('idle')

  async function apply() {
    if (progress === 'applying' || added) return
    setProgress('applying')
    const saved = await addPlanTasks(messageId, planned, replacedIds).catch(() => 0)
    setProgress(saved > 0 ? 'idle' : 'failed')
    if (saved === 0) return
    trackEvent('ai_plan_add')
    onAdded()
  }

  const hasDays = days.length > 0
  return (
    <section
      aria-label={title}
      className={mergeClassNames(
        'flex flex-col gap-4 rounded-vm-xl bg-surf p-4 inset-ring',
        added ? 'inset-ring-brand-mark/35' : 'inset-ring-ember/25',
      )}
    >
      <header data-stagger className="flex items-center gap-3">
        <span
          className={mergeClassNames(
            'grid size-10 shrink-0 place-items-center rounded-vm-md',
            added ? 'bg-brand-quiet text-brand-text' : 'bg-ember-quiet text-ember-text',
          )}
        >
          <SparkIcon size={22} />
        </span>
        <div className="min-w-0 flex-1">
          <p className={mergeClassNames('font-extrabold text-[11.5px]', added ? 'text-brand-text' : 'text-ember-text')}>
            {added ? 'برنامهٔ dazo، تو «برنامه»ت' : 'پیشنهاد dazo برات'}
          </p>
          <h3 className="wrap-anywhere font-black text-[15px] text-ink leading-6">{title}</h3>
        </div>
        {hasDays && (
          <span className="flex shrink-0 items-center gap-1 rounded-full bg-hover px-2.5 py-1 font-extrabold text-[11px] text-mut">
            <Icon name={added ? 'check' : 'sparkle'} size={12} strokeWidth={2.6} />
            {added ? 'تو برنامه‌ست' : 'پیشنهاد'}
          </span>
        )}
      </header>
      {hasDays && (
        <p data-stagger className="flex flex-wrap gap-x-4 gap-y-1.5 text-[12.5px] text-mut">
          <Figure icon="cal">{toPersianDigits(days.length)} روز</Figure>
          <Figure icon="checks">{toPersianDigits(items.length)} کار</Figure>
          <Figure icon="clock">{formatMinutesLong(minutesOf(items))}</Figure>
          {phases && <Figure icon="target">+ {toPersianDigits(phases.length)} مرحلهٔ بعد</Figure>}
        </p>
      )}
      {basis && basis.length > 0 && (
        <div data-stagger className="flex flex-wrap items-center gap-1.5 text-[11.5px] text-faint">
          بر اساس:
          {basis.map(text => (
            <span key={text} className="rounded-full bg-ink/5 px-2.5 py-1 font-bold text-mut">
              {text}
            </span>
          ))}
          {onEditBasis && (
            <button
              type="button"
              aria-label="عوض کردن جواب‌ها"
              onClick={onEditBasis}
              className="relative grid size-7 place-items-center rounded-full bg-ink/5 text-mut after:absolute after:-inset-2"
            >
              <Icon name="edit" size={13} />
            </button>
          )}
        </div>
      )}
      {hasDays && (
        <div data-stagger>
          <PlanDaysView plan={plan} today={today} kept={kept} />
        </div>
      )}
      {phases && (
        <div data-stagger>
          <PlanRoadmap phases={phases} alone={!hasDays} />
        </div>
      )}
      {hasDays &&
        (added ? (
          <AppliedBox items={items.length} replaced={replaced.length} onOpenPlanner={onOpenPlanner} />
        ) : (
          <div data-stagger className="flex flex-col gap-2.5">
            <p className="text-[12px] text-mut leading-5">
              این فقط یه پیشنهاده؛ تا «بریز تو برنامه» رو نزنی، چیزی تو «برنامه»ت عوض نمی‌شه.
              {replaced.length > 0 && ` اگه بزنی، ${toPersianDigits(replaced.length)} کار قبلی جاش رو به این‌ها می‌ده.`}
            </p>
            <Button
              isFinal
              block
              icon={<Icon name={progress === 'applying' ? 'clock' : 'plus'} size={17} strokeWidth={2.4} />}
              disabled={progress === 'applying'}
              onClick={apply}
            >
              {progress === 'applying' ? 'دارم می‌ریزم…' : `بریز تو برنامه (${toPersianDigits(items.length)} کار)`}
            </Button>
            <p role="status" className="text-center text-[11.5px] text-faint leading-5">
              {progress === 'failed'
                ? 'نشد که بریزمش؛ یه بار دیگه بزن.'
                : replaced.length > 0
                  ? 'بقیهٔ برنامه‌ات دست نمی‌خوره؛ بعداً هم می‌تونی عوضش کنی.'
                  : 'هر کار روی روز خودش می‌شینه؛ بعداً هم می‌تونی عوضش کنی.'}
            </p>
          </div>
        ))}
      {onRefresh && hasDays && (
        <Button isFinal block variant="secondary" icon={<Icon name="refresh" size={16} />} onClick={onRefresh}>
          از نو بچین، با برنامهٔ الانم
        </Button>
      )}
    </section>
  )
}

const tasksOf = ({ days }: CounselPlan): SuggestedPlanTask[] =>
  days.flatMap(({ date, items }) =>
    items.map(({ minutes, start, replaces: _, ...item }) => ({
      ...item,
      date,
      rounds: minutesToRounds(minutes),
      startTime: start,
    })),
  )

const Figure = ({ icon, children }: { icon: IconName; children: React.ReactNode }) => (
  <span className="flex items-center gap-1.5">
    <Icon name={icon} size={14} className="text-faint" />
    {children}
  </span>
)

interface AppliedBoxProps {
  items: number
  replaced: number
  onOpenPlanner: () => void
}

const AppliedBox = ({ items, replaced, onOpenPlanner }: AppliedBoxProps) => (
  <div className="flex items-center gap-3 rounded-vm-lg bg-brand-quiet p-3">
    <Icon name="check" size={18} strokeWidth={3} className="shrink-0 text-brand-text" />
    <p role="status" className="min-w-0 flex-1 text-[12px] text-mut leading-5">
      <b className="block font-extrabold text-[13.5px] text-ink">ریخته شد تو «برنامه»ت</b>
      {toPersianDigits(
        replaced > 0
          ? `${items} کار اضافه شد، ${replaced} کار قبلی برداشته شد.`
          : `${items} کار اضافه شد؛ هر روز کارهاش اونجاست.`,
      )}
    </p>
    <button
      type="button"
      onClick={onOpenPlanner}
      className="-my-1 min-h-11 shrink-0 px-1 font-extrabold text-[13px] text-brand-text"
    >
      ببین
    </button>
  </div>
)
