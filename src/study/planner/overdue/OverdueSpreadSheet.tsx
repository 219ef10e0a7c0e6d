import { useState } from 'react'
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useClockTick } from '@/ui/activity/useClockTick'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { Badge } from '@/ui/surfaces/Badge'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { relativeDayLabel } from '../../data/days/calendar'
import { overdueTasks } from '../data/agendas'
import type { PlannerData } from '../data/usePlannerData'
import { usePlanner } from '../plannerContext'
import { letGoAfterDays, tehranMinutesNow } from '../plannerTime'
import { SheetFooter, SwitchRow } from '../sheets/sheetParts'
import { useSubjectColor } from '../subjectColors'
import { applyOverdueSpread, canLetGo, type OverdueMove, planOverdueSpread, type SpreadProposal } from './overdueSpread'

interface OverdueSpreadSheetProps {
  open: boolean
  data: PlannerData
  onClose: () => void
}

export function OverdueSpreadSheet({ open, data, onClose }: OverdueSpreadSheetProps) {
  const [letGo, setLetGo] = useState(false)
  const [isApplying, setApplying] = useState(false)
  // The proposal follows the store, but not once it is being applied: it would be empty before the sheet has closed.
  const shown = useLastShown(open && !isApplying ? data : null)

  function apply(proposal: SpreadProposal) {
    trackEvent('planner_late_spread')
    setApplying(true)
    return applyOverdueSpread(proposal)
      .then(onClose)
      .finally(() => setApplying(false))
  }

  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title="پخش کارهای عقب‌افتاده">
      <SheetHeader title="کارهای عقب‌افتاده رو پخش کنیم" onClose={onClose} />
      {shown && <Proposal data={shown} letGo={letGo} applying={isApplying} onLetGo={setLetGo} onApply={apply} />}
    </StudyDrawer>
  )
}

interface ProposalProps {
  data: PlannerData
  letGo: boolean
  applying: boolean
  onLetGo: (letGo: boolean) => void
  onApply: (proposal: SpreadProposal) => void
}

function Proposal({ data, letGo, applying, onLetGo, onApply }: ProposalProps) {
  const { today } = data
  const proposal = planOverdueSpread(data, usePlanner().examTags.deadlineOf, letGo, tehranMinutesNow(useClockTick()))
  const { moves, dropped, capacity } = proposal
  const days = [...new Set(moves.map(({ day }) => day))]
  const old = overdueTasks(data.agendaOf(today)).filter(task => canLetGo(task, today)).length
  const applyText = `همینطوری بچین${days.length ? `، تو ${toPersianDigits(days.length)} روز` : ''}`
  return (
    <>
      <ScrollColumn>
        <p className="text-[12.5px] text-mut leading-relaxed">
          {toPersianDigits(`${moves.length} کار تو ${days.length} روز، هر روز تا حدود ${formatMinutesLong(capacity)}`)}
          {data.capacity === null ? ' (هنوز وقت واقعی‌ات معلوم نیست)' : ' (وقت واقعی‌ات)'}. کارهای آزمون اول و قبل از روز
          آزمون.
        </p>
        {old > 0 && (
          <SwitchRow
            title={toPersianDigits(`${old} کار بیشتر از ${letGoAfterDays} روزه مونده`)}
            hint="بی‌خیالشون شو؛ پاک نمی‌شن، فقط از برنامه می‌رن کنار."
            label="بی‌خیال کارهای قدیمی"
            checked={letGo}
            disabled={applying}
            onChange={onLetGo}
          />
        )}
        {days.map(day => (
          <DayMoves key={day} label={relativeDayLabel(day, today)} moves={moves.filter(move => move.day === day)} />
        ))}
        {dropped.length > 0 && (
          <p className="text-center text-[12px] text-mut">{`${toPersianDigits(dropped.length)} کار قدیمی کنار می‌ره.`}</p>
        )}
      </ScrollColumn>
      <SheetFooter>
        <Button
          size="lg"
          block
          isFinal
          disabled={applying}
          icon={<Icon name="check" size={18} strokeWidth={2.6} />}
          onClick={() => onApply(proposal)}
        >
          {applying ? 'دارم می‌چینم…' : applyText}
        </Button>
      </SheetFooter>
    </>
  )
}

function DayMoves({ label, moves }: { label: string; moves: OverdueMove[] }) {
  const minutes = moves.reduce((total, move) => total + move.minutes, 0)
  return (
    <section aria-label={label} className="rounded-vm-lg bg-ink/4 px-3.5 py-2.5">
      <header className="mb-1 flex items-baseline justify-between gap-2">
        <h3 className="font-extrabold text-[13.5px] text-ink">{label}</h3>
        <p className="text-[11.5px] text-mut">{`${toPersianDigits(moves.length)} کار${minutes ? `، ${formatMinutesLong(minutes)}` : ''}`}</p>
      </header>
      <ul>
        {moves.map(move => (
          <OverdueMoveRow key={move.task.id} move={move} />
        ))}
      </ul>
    </section>
  )
}

function OverdueMoveRow({ move: { task, minutes } }: { move: OverdueMove }) {
  const { subject, color } = useSubjectColor(task.title, task.book_label)
  return (
    <li className="flex h-8 items-center gap-2 text-[12.5px]">
      <span
        className="size-2 shrink-0 rounded-full"
        style={{ background: subject ? color : 'var(--vm-line-strong)' }}
      />
      <span className="min-w-0 flex-1 truncate text-ink">{task.title}</span>
      {task.exam_section_id && <Badge tone="ember">آزمون</Badge>}
      {minutes > 0 && <span className="text-mut">{`${toPersianDigits(minutes)}′`}</span>}
    </li>
  )
}
