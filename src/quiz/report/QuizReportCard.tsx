/*
 * Draws the result of a quiz from its finished analysis: the score ring, a title with the time and
 * the counts, a bar for the question types, and the places to read again. It holds no state of its
 * own. The flags worked out before the markup decide which buttons appear, and taps go back to the
 * host through the two callbacks. A review place carries two page values: one is shown to the
 * student, the other tells whether the place can be opened.
 */
import { minutesSecondsText } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { m } from '@/ui/motion/m'
import { PageButton } from '../card/QuizFeedback'
import type { Quiz, QuizAnalysis, QuizReviewPlace } from '../quizRecords'
import { QuizTypeBar } from './QuizTypeBar'
import { reportTitle } from './reportTexts'
import { ScoreRing } from './ScoreRing'

interface QuizReportCardProps {
  quiz: Quiz
  analysis: QuizAnalysis
  studentName: string
  /**
   * While this is true, the retry button shows its loading state.
   */
  retrying: boolean
  onRetryWrong: () => void
  /**
   * Gets the whole place, not just a page number, both from the list and from the footer button.
   */
  onReview: (place: QuizReviewPlace) => void
}

/**
 * The digits are converted after the number is put in the text, so page 12 reads "صفحهٔ ۱۲". The
 * list and the footer button share this wording.
 */
const pageLabel = (page: number) => toPersianDigits(`صفحهٔ ${page}`)

/** How a finished quiz went, and what to read again. */
export function QuizReportCard(props: QuizReportCardProps) {
  const { quiz, analysis, studentName, retrying, onRetryWrong, onReview } = props
  const { percent, correct, wrong, durationSeconds, afarin, byType, review } = analysis
  // The footer button opens the first place that has a page in the file. Places before it without
  // one stay in the list, with their page button disabled or left out.
  const firstPlace = review.find(({ filePage }) => filePage !== null)
  // A quiz that is itself a retry offers no further retry, and neither does one with nothing to
  // review.
  const canRetry = review.length > 0 && quiz.retryOf === null
  // The loose comparison covers two cases at once: no place was found, or the place found has no
  // page to name. The button's label needs that page, and the non-null assertion in the label
  // relies on this check.
  const canReview = firstPlace?.page != null
  // Parts without content are left out whole, so an empty list leaves no gap or heading behind. In
  // the footer, the empty span stands in for a missing retry button: the row spreads its children
  // apart, and a lone review button would otherwise move to the start.
  return (
    <div className="flex flex-col gap-4">
      <div className="flex items-center gap-4">
        <ScoreRing {...analysis} />
        <div className="flex min-w-0 flex-1 flex-col items-start gap-1.5">
          <h3 className="font-black text-[17px] text-ink leading-7">{reportTitle(percent, studentName)}</h3>
          <p className="flex flex-wrap items-center gap-x-3 gap-y-1 font-bold text-[12px] text-mut">
            <Stat icon="clock">{minutesSecondsText(Math.round(durationSeconds))}</Stat>
            <Stat icon="check">{toPersianDigits(`${correct} درست`)}</Stat>
            <Stat icon="x">{toPersianDigits(`${wrong} غلط`)}</Stat>
          </p>
          {afarin > 0 && (
            <m.p
              initial={{ scale: 0.4, opacity: 0 }}
              animate={{ scale: 1, opacity: 1 }}
              transition={{ type: 'spring', stiffness: 420, damping: 14, delay: 0.6 }}
              className="flex items-center gap-1 rounded-full bg-gold-quiet py-1 ps-1.5 pe-3 font-extrabold text-[12.5px] text-gold-text"
            >
              <AfarinCoin size={18} />
              <bdi dir="ltr">+{toPersianDigits(afarin)}</bdi> آفرین گرفتی
            </m.p>
          )}
        </div>
      </div>
      {byType.length > 0 && (
        <ul className="flex flex-col gap-2">
          {byType.map((type, index) => (
            <QuizTypeBar key={type.type} type={type} index={index} />
          ))}
        </ul>
      )}
      {review.length > 0 && (
        <div className="flex flex-col gap-1.5 rounded-vm-lg bg-sunk px-3.5 py-3">
          <h4 className="font-extrabold text-[13px] text-ink">جایی که باید مرور کنی</h4>
          <ul className="flex flex-col">
            {review.map((place, index) => (
              <li key={index} className="flex min-h-10 items-center gap-2.5 text-[13px] text-mut">
                <span
                  className={mergeClassNames(
                    'size-2 shrink-0 rounded-full',
                    place.status === 'wrong' ? 'bg-danger' : 'bg-gold',
                  )}
                />
                <span className="min-w-0 flex-1 leading-6">{place.topic}</span>
                {place.page !== null && (
                  <PageButton
                    label={pageLabel(place.page)}
                    disabled={place.filePage === null}
                    onClick={() => onReview(place)}
                  />
                )}
              </li>
            ))}
          </ul>
        </div>
      )}
      {(canRetry || canReview) && (
        <footer className="flex justify-between gap-2">
          {canRetry ? (
            <Button
              variant="secondary"
              icon={<Icon name="refresh" size={16} />}
              loading={retrying}
              onClick={onRetryWrong}
              className="px-3.5 text-[13px]"
            >
              فقط غلط‌ها
            </Button>
          ) : (
            <span />
          )}
          {canReview && (
            <Button
              icon={<Icon name="book" size={16} />}
              onClick={() => onReview(firstPlace)}
              className="px-3.5 text-[13px]"
            >
              مرور {pageLabel(firstPlace.page!)}
            </Button>
          )}
        </footer>
      )}
    </div>
  )
}

/**
 * Takes a string only, so callers format numbers and convert their digits first.
 */
function Stat({ icon, children }: { icon: 'clock' | 'check' | 'x'; children: string }) {
  return (
    <span className="inline-flex items-center gap-1">
      <Icon name={icon} size={13} strokeWidth={2.6} />
      {children}
    </span>
  )
}
