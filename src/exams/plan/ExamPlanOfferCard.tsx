/*
 * Presents a plan that has not been stored yet and offers ways to go on: ask the tutor, open the
 * whole plan, or take only the next section. The card computes no plan and writes nothing; the
 * figures come in through `plan` and each button calls back to the parent. Whether `ai` is present
 * decides the wording and which button stands out. A plan without tasks ends early in a short note
 * that there is nothing left to read.
 */
import { clamp } from '@/core/clamp'
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import type { ExamSection } from '../data/examRecords'
import { ExamPlanArt } from '../ExamPlanArt'
import { CounselPriceButton } from './CounselPriceButton'
import { ExamPlanCriteriaNote } from './ExamPlanCriteriaNote'
import { type ExamPlan, minutesForPages } from './examPlan'
import { PlanStrip } from './PlanStrip'
import type { ExamPlanCriteria } from './planCriteria'

/**
 * Caps the strip, which would get too crowded with a bar for each day of a distant exam.
 */
const mostBars = 14

interface ExamPlanOfferCardProps {
  plan: ExamPlan
  daysLeft: number
  /** The exam's day as it is shown; empty if it is not known. */
  examDay: string
  /** The section to begin with. */
  next: ExamSection | null
  /**
   * Called by the button for the whole exam, whose label speaks of a draft to look at when `ai` is
   * present.
   */
  onPlanAll: () => void
  /**
   * Gets the section given as `next`; when that is null the link is not rendered.
   */
  onPlanNext: (section: ExamSection) => void
  /** Null while the tutor's counsel is not available. */
  ai: { price: string; onPlan: () => void } | null
  criteria: ExamPlanCriteria
}

/** Offers to spread what is not planned yet over the days up to the exam. */
export function ExamPlanOfferCard(props: ExamPlanOfferCardProps) {
  const { plan, daysLeft, examDay, next, onPlanAll, onPlanNext, ai, criteria } = props
  // Nothing is planned yet, so what isn't left to plan has been read.
  if (!plan.tasks) {
    return (
      <Card className="flex items-center gap-3">
        <ExamPlanArt size={36} />
        <p className="font-extrabold text-[13.5px] text-ink">همهٔ تیکه‌ها رو خوندی؛ وقت تست و مروره</p>
      </Card>
    )
  }

  // `plan.perDay` counts pages, while the sentence below speaks of study time, so it is converted
  // before it is formatted.
  const perDay = formatMinutesLong(minutesForPages(plan.perDay))
  // Both texts begin with a space because JSX drops the line break between the sentence and this
  // one; without it the two would run together.
  const planner = ai
    ? ' dazo با وقت واقعیت و درس‌هایی که جا موندی، روز به روز برات می‌چینه.'
    : ' از امروز تا روز آزمون برات چیده می‌شه.'
  // With 40 days left the strip has 14 bars, and with 0 it still has one. The sentence above it
  // keeps the real `daysLeft`. The first bar stands for today and is the only full one, so 3 days
  // give full, empty, empty.
  const dayCount = clamp(daysLeft, 1, mostBars)
  return (
    <Card tone="brand" pad="lg" className="flex flex-col gap-3">
      <div className="flex items-center gap-3">
        <ExamPlanArt size={54} />
        <p className="text-[12px] text-mut">
          از همین امروز تا روز آزمون
          <strong className="block font-black text-[16px] text-ink">هر روز یه تیکه، روز آزمون آماده‌ای.</strong>
        </p>
      </div>
      <p className="text-[12.5px] text-mut leading-relaxed">
        {toPersianDigits(
          `${daysLeft} روز وقت داری و ${plan.pages} صفحه هنوز تو برنامه‌ت نیست؛ یعنی روزی حدود ${perDay} درس.`,
        )}
        {planner}
      </p>
      <PlanStrip
        days={Array.from({ length: dayCount }, (_, index) => (index === 0 ? 'full' : 'empty'))}
        examDay={examDay}
      />
      <ExamPlanCriteriaNote criteria={criteria} />
      {ai && (
        <CounselPriceButton
          label={criteria.exams > 1 ? 'dazo برای همهٔ آزمون‌هام بچینه' : 'dazo برنامهٔ آزمون رو بچینه'}
          price={ai.price}
          onClick={ai.onPlan}
        />
      )}
      <Button
        variant={ai ? 'outline' : 'primary'}
        size={ai ? 'md' : 'lg'}
        pill
        block
        className="text-[13.5px]"
        icon={<Icon name="cal" size={17} />}
        onClick={onPlanAll}
      >
        {ai ? 'اول پیش‌نویسش رو ببین' : 'برنامهٔ این آزمون رو بچین'}
      </Button>
      {next && (
        <button
          type="button"
          onClick={() => onPlanNext(next)}
          className="flex min-h-9 items-center justify-center gap-1 text-[12.5px] text-mut"
        >
          <span>
            یا فقط قدم بعدی: <strong className="font-extrabold text-ink">{next.subject}</strong>
          </span>
          <Icon name="fwd" size={14} />
        </button>
      )}
    </Card>
  )
}
