/*
 * Shows exam programmes as buttons and reports the id of the one picked. `ProgramList` sorts and
 * splits them, and `ProgramGroup` draws each part. Which programmes are taken comes from the
 * parent, as nothing is stored here.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import type { ExamProgram } from '../data/examRecords'
import { ProgramSummary } from './ProgramSummary'
import { programOrder } from './providerGroups'

interface ProgramListProps {
  programs: readonly ExamProgram[]
  /** The ids of the programmes that the student follows already. */
  taken: ReadonlySet<string>
  onPick: (id: string) => void
}

/** The programmes of one organiser. Those that suit the student stand first. */
export function ProgramList({ programs, ...rest }: ProgramListProps) {
  // `toSorted` returns a new array, so the caller's read-only list keeps its order. The filters
  // below preserve the sorted order within each group.
  const sorted = programs.toSorted(programOrder)
  const fitting = sorted.filter(({ fits }) => fits)
  const others = sorted.filter(({ fits }) => !fits)
  // Headings help only when both groups have entries. If all or none of the programmes fit, or the
  // list is empty, one group without a title is shown.
  if (!fitting.length || !others.length) return <ProgramGroup programs={sorted} {...rest} />
  return (
    <>
      <ProgramGroup title="برای پایه‌ات" programs={fitting} {...rest} />
      <ProgramGroup title="بقیهٔ برنامه‌ها" programs={others} {...rest} />
    </>
  )
}

/**
 * Without a `title` the heading is left out, and the count with it.
 */
const ProgramGroup = ({ title, programs, taken, onPick }: ProgramListProps & { title?: string }) => (
  <section className="flex flex-col gap-2">
    {title && (
      <h3 className="flex items-baseline gap-1.5 font-extrabold text-[13px] text-ink">
        {title}
        <span className="font-bold text-[12px] text-faint">{toPersianDigits(programs.length)}</span>
      </h3>
    )}
    {programs.map(program => {
      // A programme that is followed already stays in the list but can't be picked again.
      const isTaken = taken.has(program.id)
      return (
        <button
          key={program.id}
          type="button"
          aria-label={program.title}
          disabled={isTaken}
          onClick={() => onPick(program.id)}
          className="press-98 flex items-center gap-2 rounded-vm-lg bg-surf p-3.5 inset-ring inset-ring-line hover:inset-ring-line-strong disabled:opacity-55"
        >
          <ProgramSummary program={program} />
          {isTaken ? (
            <span className="shrink-0 font-bold text-[12px] text-brand-text">داری</span>
          ) : (
            <Icon name="fwd" size={16} className="shrink-0 text-faint" />
          )}
        </button>
      )
    })}
  </section>
)
