/*
 * Renders the choices for planning one exam section: the pages, the first day, the number of days
 * and the study time. It holds no state of its own. The parent owns the form and passes it in
 * together with the offer, the days and the result that were worked out from it; a tap sends the
 * changed fields through `onChange`, and the next render shows what follows from them. The
 * questions about the number of days and the time depend on the result, so these two groups come
 * and go as the pages or the first day change.
 */
import { clamp } from '@/core/clamp'
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { NumberStepper } from '@/study/planner/editor/fields/NumberStepper'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import type { ExamSection } from '../data/examRecords'
import { minutesForPages, planRoundMinutes, roundsForPages } from '../plan/examPlan'
import type { PlanningDay } from '../plan/planDays'
import { type AddForm, customKey, type piecesToAdd } from './addPieces'
import { ExamChoiceChip, ExamChoiceGroup } from './ExamChoiceGroup'
import { type offeredRanges, sectionSpan } from './rangeChoices'

/**
 * Bounds the two time buttons: at 8 rounds plus is disabled, at 1 round minus is.
 */
const mostRounds = 8

interface AddToPlanFieldsProps {
  section: ExamSection
  /** The day of the sitting is known. */
  hasDay: boolean
  offer: ReturnType<typeof offeredRanges>
  days: PlanningDay[]
  form: AddForm
  /**
   * Must come from `piecesToAdd` with this same `form` and `offer.choices`, or the number of days
   * shown here differs from what gets added.
   */
  result: ReturnType<typeof piecesToAdd>
  tone: string
  /**
   * Receives just the changed fields; the parent has to merge them into the form.
   */
  onChange: (changes: Partial<AddForm>) => void
}

/** Asks which pages, from which day, over how many days, and for how long. */
export function AddToPlanFields(props: AddToPlanFieldsProps) {
  const { section, hasDay, offer, days, form, result, tone, onChange } = props
  // `dayCount` is the wish in `form.days` after limiting: with 4 wished and three days left it is
  // 3, and the chip for 3 lights up.
  const { pages, most, dayCount } = result
  const span = sectionSpan(section)
  // The form keeps the custom range when another part is chosen, so it counts here just while the
  // custom choice is on. Going back to that choice brings the same pages up again.
  const custom = form.choice === customKey ? form.custom : null
  // The offer changes when pieces are stored or removed, so the chosen key may be gone. The first
  // choice then stands in. `piecesToAdd` has the same fallback, so the lit chip agrees with the
  // pieces it works out.
  const chosen = offer.choices.find(({ key }) => key === form.choice) ?? offer.choices[0]!
  // Clamping keeps the time between 1 and 8 rounds: one more than 8 stays 8.
  const changeRounds = (by: number) => onChange({ rounds: clamp(form.rounds + by, 1, mostRounds) })
  return (
    <>
      <ExamChoiceGroup label={offer.areFree ? 'صفحه‌هایی که هنوز تو برنامه نیست' : 'کدوم قسمتش؟'}>
        {offer.choices.map(choice => (
          <ExamChoiceChip
            key={choice.key}
            on={!custom && choice === chosen}
            tone={tone}
            onClick={() => onChange({ choice: choice.key, rounds: roundsForPages(choice.pages) })}
          >
            {choice.label}
          </ExamChoiceChip>
        ))}
        {span && (
          <ExamChoiceChip
            on={custom !== null}
            tone={tone}
            onClick={() => onChange({ choice: customKey, custom: form.custom ?? span })}
          >
            بازهٔ دلخواه
          </ExamChoiceChip>
        )}
      </ExamChoiceGroup>
      {custom && span && (
        <div className="-mt-2 flex flex-col gap-1.5 rounded-vm-lg bg-ink/4 p-3 text-[12.5px] text-mut">
          <PageStepper
            label="از صفحهٔ"
            value={custom.from}
            min={span.from}
            max={custom.to}
            onChange={from => onChange({ custom: { ...custom, from } })}
          />
          <PageStepper
            label="تا صفحهٔ"
            value={custom.to}
            min={custom.from}
            max={span.to}
            onChange={to => onChange({ custom: { ...custom, to } })}
          />
        </div>
      )}
      <ExamChoiceGroup label="از کِی شروع کنی؟" hint={hasDay && 'تا یه روز قبل آزمون؛ روز آخر مال مروره.'}>
        {days.map(({ date, label }, index) => (
          <ExamChoiceChip key={date} on={index === form.start} tone={tone} onClick={() => onChange({ start: index })}>
            {label}
          </ExamChoiceChip>
        ))}
      </ExamChoiceGroup>
      {most > 1 && (
        <ExamChoiceGroup label="چند روزه بخونیش؟" hint={dayCount > 1 && 'صفحه‌ها پشت سر هم روی روزهای بعد پخش می‌شن.'}>
          {Array.from({ length: most }, (_, index) => index + 1).map(count => (
            <ExamChoiceChip key={count} on={count === dayCount} tone={tone} onClick={() => onChange({ days: count })}>
              {count === 1 ? 'یه روزه' : `${toPersianDigits(count)} روز`}
            </ExamChoiceChip>
          ))}
        </ExamChoiceGroup>
      )}
      {dayCount === 1 && (
        <ExamChoiceGroup
          label="چقدر وقت می‌ذاری؟"
          hint={
            pages > 0 &&
            `${toPersianDigits(pages)} صفحه؛ با تستش معمولاً حدود ${formatMinutesLong(minutesForPages(pages))}.`
          }
        >
          <div className="flex items-center gap-2">
            <IconButton
              label={`${toPersianDigits(planRoundMinutes)} دقیقه کمتر`}
              round
              disabled={form.rounds <= 1}
              onClick={() => changeRounds(-1)}
            >
              <Icon name="minus" size={17} strokeWidth={2.6} />
            </IconButton>
            <output className="min-w-34 text-center font-black text-[15px] text-ink">
              {formatMinutesLong(planRoundMinutes * form.rounds)}
            </output>
            <IconButton
              label={`${toPersianDigits(planRoundMinutes)} دقیقه بیشتر`}
              round
              disabled={form.rounds >= mostRounds}
              onClick={() => changeRounds(1)}
            >
              <Icon name="plus" size={17} strokeWidth={2.6} />
            </IconButton>
          </div>
        </ExamChoiceGroup>
      )}
    </>
  )
}

interface PageStepperProps {
  label: string
  value: number
  /**
   * The caller narrows these limits with the other end of the range. For pages 12 to 18 in a span
   * of 10 to 40, the first page may go from 10 to 18 and the last from 12 to 40, which keeps the
   * first at or before the last.
   */
  min: number
  max: number
  onChange: (page: number) => void
}

/**
 * The label serves twice, as the visible text and as the stepper's own `label`.
 */
const PageStepper = ({ label, ...rest }: PageStepperProps) => (
  <div className="flex items-center justify-between">
    {label}
    <NumberStepper label={label} step={1} {...rest} />
  </div>
)
