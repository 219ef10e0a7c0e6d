import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { Badge } from '@/ui/surfaces/Badge'
import { useExamPrograms, useMyExams } from '../data/examQueries'
import type { ExamProgram, MyExam } from '../data/examRecords'
import { examDaysLeftLabel, examPaceLabels, noSittingLabel } from '../examLabels'
import { examPaceDelta, nearestExam, nextExamSitting } from '../followedExams'
import { ProgramLogo } from '../ProgramLogo'
import { oneProgramPerProvider, ProviderLogos, providerNames } from '../ProviderLogos'
import { MissingExams } from './MissingExams'

interface ExamHomeCardProps {
  enabled: boolean
  onOpen: (programId: string) => void
  onPick: () => void
}

/** The progress towards the student's nearest exam, or an invitation to pick one. */
export function ExamHomeCard({ enabled, onOpen, onPick }: ExamHomeCardProps) {
  const { data, isMissing, refetch } = useMyExams(enabled)
  const exams = data?.exams
  const { data: programs } = useExamPrograms(enabled && exams?.length === 0)
  if (!enabled) return null
  if (isMissing) return <MissingExams onRetry={refetch} />
  if (!exams) return <ExamHomeSkeleton />
  const exam = nearestExam(exams)
  if (exam) return <ExamHomeProgress exam={exam} onOpen={() => onOpen(exam.program.id)} />
  const fitting = programs?.filter(({ fits }) => fits)
  return fitting?.length === 0 ? null : <ExamHomeInvite programs={fitting ?? []} onPick={onPick} />
}

const rowLook = 'press-98 flex min-h-20 w-full items-center gap-3 px-3.5 py-3 text-start'

const ExamHomeSkeleton = () => (
  <div aria-busy className="flex h-20 items-center gap-3 px-3.5">
    <Skeleton rounded="full" className="size-10" />
    <span className="flex flex-1 flex-col gap-2">
      <Skeleton rounded="full" className="h-3 w-24" />
      <Skeleton rounded="full" className="h-3.5 w-3/5" />
    </span>
  </div>
)

function ExamHomeInvite({ programs, onPick }: { programs: ExamProgram[]; onPick: () => void }) {
  const shown = oneProgramPerProvider(programs, 3)
  return (
    <button type="button" onClick={onPick} className={rowLook}>
      {shown.length > 0 ? (
        <ProviderLogos programs={shown} size={32} overlap={12} />
      ) : (
        <span className="grid size-10 shrink-0 place-items-center rounded-vm-md bg-ember-quiet text-ember-text">
          <Icon name="exam" size={20} />
        </span>
      )}
      <span className="min-w-0 flex-1">
        <span className="block text-balance font-extrabold text-[14px] text-ink">آزمون هدفت رو انتخاب کن</span>
        <span className="line-clamp-2 text-[11.5px] text-mut">
          {shown.length > 0
            ? `${providerNames(shown)} برای پایه‌ات برنامه دارن`
            : 'روزشمار، بودجهٔ هر درس و برنامه تا روز آزمون'}
        </span>
      </span>
      <span className="flex h-8 shrink-0 items-center gap-1 rounded-full bg-ember-quiet ps-3 pe-2.5 font-extrabold text-[12px] text-ember-text">
        <span className="label-middle">انتخاب</span>
        <Icon name="fwd" size={13} strokeWidth={2.6} />
      </span>
    </button>
  )
}

function paceText(exam: MyExam, delta: number | null) {
  if (!exam.pace) return null
  const { label } = examPaceLabels[exam.pace]
  return delta && exam.pace !== 'on_time' ? `${toPersianDigits(Math.abs(delta))}٪ ${label}` : label
}

function ExamHomeProgress({ exam, onOpen }: { exam: MyExam; onOpen: () => void }) {
  const { program, expected_percent: expected, target_percent: target } = exam
  const sitting = nextExamSitting(exam)
  if (!sitting) {
    return (
      <button type="button" onClick={onOpen} className={rowLook}>
        <ProgramLogo program={program} size={38} />
        <span className="min-w-0 flex-1">
          <span className="block truncate font-extrabold text-[14px] text-ink">{noSittingLabel(exam)}</span>
          <span className="block truncate text-[11.5px] text-mut">{program.title}</span>
        </span>
        <Icon name="fwd" size={16} strokeWidth={2.4} className="shrink-0 text-faint" />
      </button>
    )
  }

  const chip = paceText(exam, examPaceDelta(exam, sitting))
  const daysLeft = examDaysLeftLabel(sitting)
  const percent = toPersianDigits(sitting.percent)
  const hasTick = expected !== null && expected > 0 && expected < 100
  const label = [`آزمون ${program.provider}`, sitting.title, daysLeft, `${percent} درصد خوندی`, chip].filter(Boolean)
  return (
    <button
      type="button"
      aria-label={label.join('، ')}
      onClick={onOpen}
      className="press-98 flex w-full flex-col gap-2.5 p-3.5 text-start"
    >
      <span className="flex w-full items-center gap-3">
        <ProgramLogo program={program} size={38} />
        <span className="min-w-0 flex-1">
          <span className="block truncate text-[11px] text-faint">{`آزمون هدفت، ${program.provider}`}</span>
          <span className="block truncate font-extrabold text-[14px] text-ink">{sitting.title}</span>
        </span>
        <span className="flex shrink-0 flex-col items-end gap-0.5">
          <span className="text-[11px] text-mut">
            <strong className="font-black text-[18px] text-ink">{`${percent}٪`}</strong> خوندی
          </span>
          {chip && <Badge tone={examPaceLabels[exam.pace!].tone}>{chip}</Badge>}
        </span>
      </span>
      <span className="relative block w-full">
        <ProgressBar value={sitting.percent / 100} height={6} color="var(--vm-brand-mark)" track="var(--vm-line)" />
        {hasTick && (
          <span
            aria-hidden
            className="absolute -inset-y-0.75 w-0.75 translate-x-1/2 rounded-full bg-ink"
            style={{ right: `${expected}%` }}
          />
        )}
      </span>
      <span className="flex w-full items-center gap-3 text-[11.5px] text-mut">
        <span className="flex min-w-0 flex-1 items-center gap-1">
          <Icon name="cal" size={13} className="shrink-0" />
          <span className="truncate">{daysLeft}</span>
        </span>
        {hasTick && (
          <span className="flex shrink-0 items-center gap-1.5">
            <span aria-hidden className="h-2.5 w-0.75 rounded-full bg-ink" />
            {`تا امروز ${toPersianDigits(Math.round(expected))}٪`}
          </span>
        )}
        {target !== null && <span className="shrink-0">{`هدفت ${toPersianDigits(target)}٪`}</span>}
      </span>
    </button>
  )
}
