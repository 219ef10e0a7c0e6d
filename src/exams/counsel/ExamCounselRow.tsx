import { toPersianDigits } from '@/core/format/persian'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { MyExam } from '../data/examRecords'
import { examDaysLeftLabel, noSittingLabel } from '../examLabels'
import { nextExamSitting } from '../followedExams'
import { ProgramLogo } from '../ProgramLogo'

const nearDays = 7

interface ExamCounselRowProps {
  exam: MyExam
  chosen: boolean
  /** Makes the whole row a choice. */
  onTap?: () => void
  /** Asks for a plan. */
  action?: () => void
}

export function ExamCounselRow({ exam, chosen, onTap, action }: ExamCounselRowProps) {
  const { program } = exam
  const sitting = nextExamSitting(exam)
  const isNear = sitting !== null && sitting.days_left !== null && sitting.days_left <= nearDays
  const content = (
    <>
      <ProgramLogo program={program} size={34} round />
      <span className="min-w-0 flex-1 text-start">
        <span className="block truncate font-extrabold text-[13.5px] text-ink">{(sitting ?? program).title}</span>
        <span className="block truncate text-[11.5px] text-mut">
          {`${program.provider}، `}
          <span className={isNear ? 'font-bold text-ember-text' : undefined}>
            {sitting ? examDaysLeftLabel(sitting) : noSittingLabel(exam, 'بی‌تاریخ')}
          </span>
          {sitting && toPersianDigits(`، ${sitting.percent}٪ خوندی`)}
        </span>
      </span>
    </>
  )
  const look = 'flex min-h-15 w-full items-center gap-2.5 py-2'
  if (onTap) {
    return (
      <button type="button" aria-pressed={chosen} onClick={onTap} className={look}>
        {content}
        <span
          className={mergeClassNames(
            'grid size-5.5 shrink-0 place-items-center rounded-full',
            chosen ? 'bg-grad-brand text-on-brand' : 'inset-ring-[1.5px] inset-ring-line-strong',
          )}
        >
          {chosen && <Icon name="check" size={13} strokeWidth={3} />}
        </span>
      </button>
    )
  }
  return (
    <div className={look}>
      {content}
      {action && (
        <button
          type="button"
          data-final
          onClick={action}
          className="press-95 relative flex h-8 shrink-0 items-center gap-1 rounded-full px-3 font-extrabold text-[12px] text-ember-text inset-ring inset-ring-ember/45 after:absolute after:-inset-1.5"
        >
          <SparkIcon size={12} />
          <span className="label-middle">بچین</span>
        </button>
      )}
    </div>
  )
}
