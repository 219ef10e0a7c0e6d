import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import type { ExamProgram } from '../data/examRecords'
import { formatExamDay } from '../examDay'
import { parseProgramTitle } from './programTitle'

export function ProgramSummary({ program, withProvider = false }: { program: ExamProgram; withProvider?: boolean }) {
  const { name, tagline, audience, year } = parseProgramTitle(program.title, program.provider)
  const nextDay = formatExamDay(program.next_day)
  const facts = [
    withProvider && program.provider,
    nextDay && `آزمون بعدی ${nextDay}`,
    program.sittings > 0 && `${toPersianDigits(program.sittings)} آزمون`,
    year,
  ].filter(fact => fact)
  return (
    <span className="flex min-w-0 flex-1 flex-col gap-0.5 text-start text-[11.5px] text-mut">
      <span className="line-clamp-2 font-extrabold text-[14px] text-ink">{name}</span>
      {tagline && <span>{tagline}</span>}
      {audience.length > 0 && <span className="line-clamp-2">{audience.join('، ')}</span>}
      <span className="mt-1 flex flex-wrap items-center gap-x-2.5 gap-y-1">
        {program.fits && <Badge tone="brand">مخصوص پایه و رشته‌ات</Badge>}
        {facts.map((fact, index) => (
          <span key={index} className="flex items-center gap-1">
            {index === 0 && <Icon name="cal" size={13} className="text-faint" />}
            {fact}
          </span>
        ))}
      </span>
    </span>
  )
}
