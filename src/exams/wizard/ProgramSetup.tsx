import { toPersianDigits } from '@/core/format/persian'
import { FilterChip } from '@/ui/controls/FilterChip'
import { Icon } from '@/ui/icons/Icon'
import type { ExamChoice, ExamProgram, MyExam } from '../data/examRecords'
import { TargetButtons } from '../form/TargetButtons'
import { ProgramLogo } from '../ProgramLogo'
import { ProgramSummary } from './ProgramSummary'
import { pickedOptions, toggleOption } from './programChoices'

const examTargetPresets = [40, 50, 60, 70, 80, 90]

interface ProgramSetupProps {
  program: ExamProgram
  picks: MyExam['picks']
  target: number | null
  onPicks: (picks: MyExam['picks']) => void
  onTarget: (target: number | null) => void
}

/** What the student decides about a programme: its choices, and a target. */
export function ProgramSetup({ program, picks, target, onPicks, onTarget }: ProgramSetupProps) {
  return (
    <>
      <div className="flex items-start gap-3 rounded-vm-xl bg-surf p-3.5 inset-ring inset-ring-line">
        <ProgramLogo program={program} size={46} />
        <ProgramSummary program={program} withProvider />
      </div>
      {program.choices
        .filter(({ rule }) => rule !== 'all')
        .map(choice => (
          <ChoiceBlock
            key={choice.key}
            choice={choice}
            picked={pickedOptions(picks, choice)}
            onToggle={option => onPicks(toggleOption(picks, choice, option))}
          />
        ))}
      <section aria-label="هدفت تو این آزمون" className="flex flex-col gap-2.5">
        <h3 className="flex items-baseline justify-between font-extrabold text-[14px] text-ink">
          هدفت تو این آزمون
          <span className="text-[16px] text-brand-text">{target === null ? '—' : `${toPersianDigits(target)}٪`}</span>
        </h3>
        <TargetButtons
          targets={examTargetPresets}
          value={target}
          onPick={picked => onTarget(picked === target ? null : picked)}
        />
        <p className="text-[12px] text-mut leading-relaxed">
          میانگین درصدی که می‌خوای بزنی. از کارنامهٔ آخرت حدود ۱۰ درصد بالاتر شروع کن؛ dazo برنامه رو با همین می‌چینه.
        </p>
      </section>
      {program.eligibility && (
        <p className="line-clamp-3 text-[12px] text-faint leading-relaxed">شرط شرکت: {program.eligibility}</p>
      )}
    </>
  )
}

interface ChoiceBlockProps {
  choice: ExamChoice
  picked: string[]
  onToggle: (option: string) => void
}

const ChoiceBlock = ({ choice: { label, rule, options }, picked, onToggle }: ChoiceBlockProps) => (
  <section aria-label={label} className="flex flex-col gap-2.5">
    <h3 className="flex items-baseline justify-between gap-2 font-extrabold text-[14px] text-ink">
      {label}
      <span className="font-normal text-[12px] text-faint">{rule === 'one' ? 'یکی رو انتخاب کن' : 'یکی یا چندتا'}</span>
    </h3>
    <div className="flex flex-wrap gap-2">
      {options.map(option => (
        <FilterChip
          key={option}
          tone="brand"
          selected={picked.includes(option)}
          icon={picked.includes(option) && <Icon name="check" size={13} strokeWidth={3} />}
          onClick={() => onToggle(option)}
        >
          {option}
        </FilterChip>
      ))}
    </div>
  </section>
)
