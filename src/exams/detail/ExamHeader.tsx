/*
 * Renders the top card of one exam: logo, organiser, name, a row of short facts and the target,
 * with a button that reports a tap through onChange. The name and facts come either from the title
 * as typed or from the parsed programme title. Both are brought to the same shape, so the markup
 * needs no second case.
 */
import { toPersianDigits } from '@/core/format/persian'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import type { MyExam } from '../data/examRecords'
import { defaultExamColor } from '../examLabels'
import { ProgramLogo } from '../ProgramLogo'
import { parseProgramTitle } from '../wizard/programTitle'
import { ExamChip } from './ExamChip'

export function ExamHeader({ exam, onChange }: { exam: MyExam; onChange: () => void }) {
  // A null target gives a chip saying that no goal was set. The test is against null, so a target
  // of 0 would still be shown as a goal.
  const { program, target_percent: target } = exam
  // The student has named an own exam just as it should be shown.
  const { name, audience, year } = program.custom
    ? { name: program.title, audience: [], year: null }
    : parseProgramTitle(program.title, program.provider)
  // Only the first audience is shown. The filter drops a missing audience and a null year, so an
  // own exam shows the target chip alone.
  return (
    <header className="relative isolate flex items-start gap-3 overflow-clip rounded-vm-xl bg-surf p-3.5 inset-ring inset-ring-line">
      <span
        aria-hidden
        className="absolute -start-12 -top-20 -z-1 size-52 rounded-full opacity-22"
        style={{ background: `radial-gradient(closest-side, ${program.color ?? defaultExamColor}, transparent)` }}
      />
      <ProgramLogo program={program} size={48} />
      <div className="min-w-0 flex-1">
        <p className="truncate text-[12px] text-mut">{program.provider}</p>
        <h3 title={program.title} className="line-clamp-2 font-black text-[16px] text-ink">
          {name}
        </h3>
        <p className="mt-2 flex flex-wrap gap-1.5">
          {[audience[0], year].filter(Boolean).map(fact => (
            <ExamChip key={fact}>{fact}</ExamChip>
          ))}
          <ExamChip tone="strong">{target === null ? 'هدف رو نگفتی' : `هدفت ${toPersianDigits(target)}٪`}</ExamChip>
        </p>
      </div>
      <IconButton label="ویرایش انتخاب‌ها و هدف، یا حذف این آزمون" onClick={onChange}>
        <Icon name="edit" size={17} />
      </IconButton>
    </header>
  )
}
