/*
 * Renders one exam section as a card whose content follows mainly from two facts: whether it is
 * read and whether its pages can be tracked. A read section takes the read colour and loses its
 * scope text, log button and plan link. A trackable one gets a progress ring and can be asked
 * about. The remaining parts depend on the handlers and planned pieces passed in, and the small
 * components at the end choose the texts and pass the tap on.
 */
import { BookCover } from '@/books/covers/BookCover'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { subjectTintStyle } from '@/study/planner/subjectColors'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Icon } from '@/ui/icons/Icon'
import { ProgressRing } from '@/ui/indicators/ProgressRing'
import type { ExamSection } from '../data/examRecords'
import { examSectionScopeLabel } from '../examLabels'
import { isSectionRead, isTrackable } from '../followedExams'
import type { ExamPlannedTask } from '../plan/examPlan'
import { ExamChip } from './ExamChip'
import { ExamPlannedSummary } from './ExamPlannedSummary'
import { ExamSectionLink } from './ExamSectionLink'

/**
 * Replaces the subject's colour in both the tint and the ring once the section is read. It is a
 * raw colour value because both take it from code, not from a class name.
 */
const readColor = '#9fd629'

interface ExamSectionRowProps {
  section: ExamSection
  color: string
  book: BookRecord
  busy: boolean
  planned: readonly ExamPlannedTask[]
  /** Opens the reading log. Without it the section can only be marked as a whole. */
  onLog?: () => void
  onMark?: () => void
  onAsk?: () => void
  /**
   * Serves two places: the summary of planned pieces and the plan link.
   */
  onPlan?: () => void
}

export function ExamSectionRow(props: ExamSectionRowProps) {
  const { section, color, book, busy, planned, onLog, onMark, onAsk, onPlan } = props
  const { subject, book_name, scope_text, questions, percent } = section
  const [isRead, canTrack] = [isSectionRead(section), isTrackable(section)]
  const tone = isRead ? readColor : color
  // With 12 questions the second part reads «۱۲ سؤال». With null or 0 it stays that bare value, so
  // no text about zero questions is made.
  const scope = [examSectionScopeLabel(section), questions && `${toPersianDigits(questions)} سؤال`]
  // The book name is written only where it differs from the subject. The optional chip needs
  // required to be false itself, so a missing value shows nothing. The log button prefers onLog
  // and falls back to onMark, and isWhole tells it which of the two it got. The plan link goes
  // once the section is read, but the summary of planned pieces stays and can still open the plan.
  // The wrapper around the links hides when it is empty, which avoids an extra gap at the end of
  // the card.
  return (
    <article aria-label={subject} className="flex flex-col gap-3 rounded-vm-xl p-3.5" style={subjectTintStyle(tone)}>
      <div className="flex items-center gap-3.5">
        <span aria-hidden className="relative shrink-0">
          <BookCover book={book} w={44} h={62} tiltY={14} tiltX={4} interactive={false} />
          {isRead && (
            <span className="absolute -end-1.5 -bottom-1.5 grid size-5 place-items-center rounded-full bg-brand text-on-brand">
              <Icon name="check" size={12} strokeWidth={3.2} />
            </span>
          )}
        </span>
        <div className="min-w-0 flex-1">
          <h4 className="font-extrabold text-[15px] text-ink">{subject}</h4>
          {book_name && book_name !== subject && <p className="truncate text-[12px] text-mut">{book_name}</p>}
          <p className="text-[12px] text-mut">{joinParts(scope)}</p>
        </div>
        {canTrack && (
          <ProgressRing value={percent / 100} size={44} stroke={4.5} color={tone}>
            <span className="font-extrabold text-[11px] text-ink">{`${toPersianDigits(percent)}٪`}</span>
          </ProgressRing>
        )}
        {!canTrack && section.required === false && <ExamChip>اختیاری</ExamChip>}
      </div>
      {scope_text && !isRead && <p className="line-clamp-2 text-[12px] text-mut leading-relaxed">{scope_text}</p>}
      {planned.length > 0 && <ExamPlannedSummary planned={planned} onOpen={onPlan} />}
      {isRead && (
        <p className="flex items-center gap-1.5 font-bold text-[12.5px] text-brand-text">
          <Icon name="check" size={15} strokeWidth={2.8} />
          همهٔ بودجه‌ش رو خوندی
        </p>
      )}
      {canTrack && !isRead && <LogButton section={section} busy={busy} isWhole={!onLog} onClick={onLog ?? onMark} />}
      {!section.book_ref && (
        <p className="flex items-center gap-1.5 text-[12px] text-mut">
          <Icon name="book" size={15} className="shrink-0" />
          کتابش هنوز تو ولمور نیست؛ ثبت خوندنش از «برنامه»ست.
        </p>
      )}
      <div className="flex flex-col gap-1.5 empty:hidden">
        {onPlan && !isRead && <PlanLink isPlanned={planned.length > 0} hasHint={canTrack} onClick={onPlan} />}
        {onAsk && canTrack && (
          <ExamSectionLink
            label="از dazo دربارهٔ همین قسمت بپرس"
            title="از dazo بپرس"
            hint="سؤال از همین قسمت"
            icon={<SparkIcon size={17} />}
            tone="ember"
            onClick={onAsk}
          />
        )}
      </div>
    </article>
  )
}

interface LogButtonProps {
  section: ExamSection
  /**
   * True while this section is being marked as read. The button is disabled meanwhile, so a second
   * tap can't send the mark again.
   */
  busy: boolean
  /** The tap marks all pages at once. */
  isWhole: boolean
  onClick?: () => void
}

/**
 * The chip shows pages minus covered: 40 pages with 15 covered give ۲۵. The attribute data-final
 * is either true or left out, because React would write a false value out as text and a selector
 * on its presence would still match.
 */
const LogButton = ({ section: { subject, pages, covered }, busy, isWhole, onClick }: LogButtonProps) => (
  <button
    type="button"
    aria-label={`ثبت خوندن ${subject}: همه یا یه قسمتش`}
    disabled={busy}
    data-final={isWhole || undefined}
    onClick={onClick}
    className="press-98 flex items-center gap-3 rounded-vm-lg bg-raised p-2.5 text-start inset-ring inset-ring-line-strong disabled:opacity-60"
  >
    <span className="grid size-9 shrink-0 place-items-center rounded-vm-sm bg-grad-brand text-on-brand">
      <Icon name="check" size={18} strokeWidth={2.8} />
    </span>
    <span className="min-w-0 flex-1">
      <span className="block font-extrabold text-[13.5px] text-ink">{busy ? '…' : 'ثبت خوندن'}</span>
      <span className="block truncate text-[11.5px] text-mut">
        {isWhole ? 'همهٔ صفحه‌های مونده' : 'همه‌ش یا فقط یه قسمتش'}
      </span>
    </span>
    <ExamChip>{`${toPersianDigits(pages - covered)} ص مونده`}</ExamChip>
  </button>
)

/**
 * The order of the two spreads matters: the later one overwrites the hint with undefined. The row
 * passes canTrack as hasHint, so a section without trackable pages gets the link without its
 * second line. Done pieces count for isPlanned too.
 */
const PlanLink = ({ isPlanned, hasHint, onClick }: { isPlanned: boolean; hasHint: boolean; onClick: () => void }) => (
  <ExamSectionLink
    {...(isPlanned
      ? { label: 'روزهایی که برای این درس تو برنامه‌ت هست', title: 'تو برنامه‌مه', hint: 'ببین یا عوضش کن' }
      : { label: 'این درس رو به برنامه‌م اضافه کن', title: 'به برنامه‌م اضافه کن', hint: 'یه روز برای خوندنش' })}
    {...(!hasHint && { hint: undefined })}
    icon={<Icon name={isPlanned ? 'checks' : 'cal'} size={17} />}
    tone="brand"
    onClick={onClick}
  />
)
