import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { ProgressRing } from '@/ui/indicators/ProgressRing'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { ExamSitting, MyExam } from '../data/examRecords'
import { formatExamDay } from '../examDay'
import { defaultExamColor, examDaysLeftLabel, examPaceLabels, noSittingLabel } from '../examLabels'
import { nextExamSitting } from '../followedExams'
import { ProgramLogo } from '../ProgramLogo'
import { ExamPickCard } from './ExamPickCard'

interface ExamCarouselCardProps {
  /** Null if the student follows none, undefined while the list is loading. */
  exam: MyExam | null | undefined
  onOpen: (programId: string) => void
  onPick: () => void
  /** The copy with which the carousel loops. It can't be focused. */
  isCopy?: boolean
}

const frame = 'relative isolate min-h-55 w-full overflow-clip rounded-vm-xl bg-surf inset-ring inset-ring-line'

export function ExamCarouselCard({ exam, onOpen, onPick, isCopy }: ExamCarouselCardProps) {
  if (exam === undefined) {
    return (
      <div aria-busy className={frame}>
        <Skeleton rounded="lg" className="absolute inset-0" />
      </div>
    )
  }
  if (exam === null) return <ExamPickCard onPick={onPick} />

  const { program } = exam
  const sitting = nextExamSitting(exam)
  const open = { type: 'button', tabIndex: isCopy ? -1 : undefined, onClick: () => onOpen(program.id) } as const
  if (!sitting) {
    return (
      <button
        {...open}
        className={mergeClassNames(frame, 'press-98 flex flex-col items-center justify-center gap-1 p-4')}
      >
        <ProgramLogo program={program} size={44} />
        <span className="mt-2 font-extrabold text-[15px] text-ink">{noSittingLabel(exam)}</span>
        <span className="text-[12.5px] text-mut">{program.title}</span>
      </button>
    )
  }

  const daysLeft = examDaysLeftLabel(sitting)
  const percent = toPersianDigits(sitting.percent)
  return (
    <button
      {...open}
      aria-label={`${program.provider}، ${sitting.title}، ${daysLeft}، ${percent} درصد خوندی`}
      className={mergeClassNames(
        frame,
        'press-98 flex flex-col gap-3 p-3.5 text-start focus-visible:-outline-offset-2',
      )}
    >
      <span
        aria-hidden
        className="absolute -start-14 -top-16 -z-1 size-52 rounded-full opacity-22"
        style={{ background: `radial-gradient(closest-side, ${program.color ?? defaultExamColor}, transparent)` }}
      />
      <CardTitle exam={exam} sitting={sitting} />
      <span className="flex items-center gap-2">
        <SittingRing percent={sitting.percent} expected={exam.expected_percent} />
        <ExamStatTile
          strong
          value={(sitting.days_left ?? -1) >= 0 ? toPersianDigits(sitting.days_left) : '—'}
          label={sitting.days_left === 0 ? 'امروزه' : 'روز مونده'}
        />
        <ExamStatTile value={toPersianDigits(sitting.pages_left)} label="صفحه مونده" />
        <ExamStatTile
          value={exam.target_percent === null ? '—' : `${toPersianDigits(exam.target_percent)}٪`}
          label="هدفت"
        />
      </span>
      <span className="mt-auto flex items-center gap-3 border-line border-t pt-2.5 text-[12px] text-mut leading-relaxed">
        <span className="line-clamp-2 flex-1">{adviceFor(exam, sitting)}</span>
        <span className="flex shrink-0 items-center gap-1 font-extrabold text-ink">
          بودجه
          <Icon name="fwd" size={14} strokeWidth={2.4} />
        </span>
      </span>
    </button>
  )
}

function CardTitle({ exam: { program, pace }, sitting }: { exam: MyExam; sitting: ExamSitting }) {
  const facts = [formatExamDay(sitting.day), sitting.kind_label, sitting.format_label].filter(Boolean)
  const paceLook = pace && examPaceLabels[pace]
  return (
    <span className="flex items-center gap-3">
      <ProgramLogo program={program} size={46} />
      <span className="min-w-0 flex-1">
        {/* Many organisers' colours are too faint for small letters, so the text's own colour is mixed in. */}
        <span
          className="block truncate font-bold text-[11.5px]"
          style={{ color: `color-mix(in oklab, ${program.color ?? defaultExamColor} 60%, var(--vm-ink))` }}
        >
          {`آزمون بعدی، ${program.provider}`}
        </span>
        <span className="block truncate font-black text-[16px] text-ink">{sitting.title}</span>
        <span className="block truncate text-[11.5px] text-mut">{facts.join('، ')}</span>
      </span>
      {paceLook && (
        <span
          className={mergeClassNames(
            'shrink-0 self-start rounded-full px-2.5 py-1 font-extrabold text-[11px]',
            paceLook.chip,
          )}
        >
          {paceLook.label}
        </span>
      )}
    </span>
  )
}

/** The tick on the ring shows how much should be covered by today. */
const SittingRing = ({ percent, expected }: { percent: number; expected: number | null }) => (
  <span className="relative flex shrink-0">
    <ProgressRing value={percent / 100} size={60} stroke={6} track="rgb(var(--vm-ink-rgb) / 8%)">
      <span className="block text-center text-[9.5px] text-faint leading-tight">
        <strong className="block font-black text-[14px] text-ink">{`${toPersianDigits(percent)}٪`}</strong>
        خوندی
      </span>
    </ProgressRing>
    {expected !== null && expected > 0 && expected < 100 && (
      <span aria-hidden className="absolute inset-0" style={{ rotate: `${3.6 * expected}deg` }}>
        <span className="absolute -top-0.5 left-1/2 h-2.5 w-0.75 -translate-x-1/2 rounded-full bg-ink" />
      </span>
    )}
  </span>
)

const ExamStatTile = ({ value, label, strong }: { value: string; label: string; strong?: boolean }) => (
  <span className="min-w-0 flex-1 rounded-vm-md bg-ink/4 px-1 py-2 text-center">
    <span className={mergeClassNames('block font-black text-[17px]', strong ? 'text-ember-text' : 'text-ink')}>
      {value}
    </span>
    <span className="block truncate text-[10.5px] text-faint">{label}</span>
  </span>
)

function adviceFor({ pace, expected_percent }: MyExam, { pages_left }: ExamSitting) {
  const pages = toPersianDigits(pages_left)
  switch (pace) {
    case 'behind':
      return `تا امروز باید حدود ${toPersianDigits(Math.round(expected_percent ?? 0))}٪ رو خونده باشی؛ ${pages} صفحه مونده.`
    case 'ahead':
      return 'از برنامه جلویی؛ وقت اضافه رو بذار روی تست و مرور.'
    case 'on_time':
      return `به‌موقعی؛ ${pages} صفحهٔ دیگه تا آزمون.`
    case null:
      return pages_left > 0 ? `${pages} صفحه تا آزمون مونده.` : 'بودجهٔ این آزمون صفحه نداره؛ از روی متنش بخون.'
  }
}
