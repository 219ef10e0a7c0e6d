/*
 * Sums up a plan whose pieces are already in the planner: how many are unread, how much of that
 * falls on today, and a strip with the state of each coming day. Everything is derived from
 * `scheduled` on each render, so ticking off or moving a piece shows as soon as the parent passes
 * the new list. Changes happen elsewhere, through `onOpen` and `ai.onChange`.
 */
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import { ExamPlanArt } from '../ExamPlanArt'
import { CounselPriceButton } from './CounselPriceButton'
import { ExamPlanCriteriaNote } from './ExamPlanCriteriaNote'
import { roundsInMinutes } from './examPlan'
import { PlanStrip, type StripDay } from './PlanStrip'
import type { ExamPlanCriteria } from './planCriteria'
import { examDaysAhead } from './planDays'
import type { ScheduledPiece } from './scheduledPieces'

interface ExamPlanReadyCardProps {
  scheduled: readonly ScheduledPiece[]
  sittingDay: string | null
  examDay: string
  onOpen: () => void
  /**
   * Null hides the tutor's button and turns the label of the other one from looking at the plan to
   * changing it.
   */
  ai: { price: string; onChange: () => void } | null
  criteria: ExamPlanCriteria
}

/** Shows how far the student is in a plan that covers the whole budget. */
export function ExamPlanReadyCard({ scheduled, sittingDay, examDay, onOpen, ai, criteria }: ExamPlanReadyCardProps) {
  // The first entry is taken as today below, so this list must not be empty.
  const days = examDaysAhead(sittingDay, undefined, 14)
  const open = scheduled.filter(({ done }) => !done)
  // Unread pieces of other days, earlier ones included, count in the number that is left but not
  // in today's minutes.
  const todayMinutes = roundsInMinutes(open.filter(({ date }) => date === days[0]!.date))
  const today = todayMinutes ? formatMinutesLong(todayMinutes) : 'چیزی نداری'

  // A day with two pieces, one of them read, is `open`; it turns `full` once both are read.
  function lookOf(day: string): StripDay {
    const pieces = scheduled.filter(({ date }) => date === day)
    // Has to come before the check below: `every` is true for an empty array, so a day without
    // pieces would look finished.
    if (!pieces.length) return 'empty'
    return pieces.every(({ done }) => done) ? 'full' : 'open'
  }

  return (
    <Card tone="brand" pad="lg" className="flex flex-col gap-3">
      <div className="flex items-center gap-3">
        <ExamPlanArt size={50} />
        <p className="text-[12px] text-mut leading-relaxed">
          همهٔ بودجه تو برنامه‌ته
          <strong className="block font-black text-[16px] text-ink">برنامهٔ این آزمون آماده‌ست</strong>
          {open.length
            ? `${toPersianDigits(open.length)} تیکه مونده؛ امروز ${today}`
            : 'همهٔ تیکه‌ها رو خوندی؛ وقت تست و مروره'}
        </p>
      </div>
      <PlanStrip days={days.map(({ date }) => lookOf(date))} examDay={examDay} />
      <ExamPlanCriteriaNote criteria={criteria} />
      {ai && <CounselPriceButton size="md" label="dazo با وقتت بهترش کنه" price={ai.price} onClick={ai.onChange} />}
      <Button
        variant="tonal"
        pill
        block
        className="text-[13.5px]"
        icon={<Icon name="cal" size={17} />}
        onClick={onOpen}
      >
        {ai ? 'برنامهٔ روز به روز رو ببین' : 'برنامه رو ببین و عوضش کن'}
      </Button>
    </Card>
  )
}
