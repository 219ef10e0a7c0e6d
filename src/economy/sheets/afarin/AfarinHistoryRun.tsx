import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { formatTimeOfDay } from '@/core/format/times'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import { parseServerTime } from '../../economyRecords'
import { AfarinRuleIcon } from '../../widgets/AfarinRuleIcon'
import { type AfarinRun, hasMixedLabels, runTimeText, runTitle, type WayTitles } from './historyGroups'
import { SignedAmount } from './SignedAmount'

const rowLook = 'flex w-full items-center gap-2.5 py-2.5 text-start'

export function AfarinHistoryRun({ run, titles }: { run: AfarinRun; titles: WayTitles }) {
  const [isOpen, setIsOpen] = useState(false)
  const isExpandable = run.events.length > 1
  const row = (
    <>
      <AfarinRuleIcon rule={run.rule} kind={run.kind} size={32} muted={run.amount < 0} />
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5">
          <span className="truncate font-bold text-[13px] text-ink">{runTitle(run, titles)}</span>
          {isExpandable && <Badge className="bg-hover">{toPersianDigits(run.events.length)} بار</Badge>}
        </span>
        <span className="block text-[11px] text-faint">{runTimeText(run)}</span>
      </span>
      <SignedAmount value={run.amount} />
    </>
  )
  if (!isExpandable) return <li className={rowLook}>{row}</li>
  return (
    <li className="flow-root">
      <button type="button" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)} className={rowLook}>
        {row}
        <Icon
          name="chev"
          size={14}
          strokeWidth={2.4}
          className={mergeClassNames('shrink-0 text-faint transition-transform duration-200', isOpen && 'rotate-180')}
        />
      </button>
      {isOpen && <RunEntries run={run} />}
    </li>
  )
}

function RunEntries({ run }: { run: AfarinRun }) {
  const hasLabels = hasMixedLabels(run)
  return (
    <ul className="ms-4 me-6 mb-2.5 border-line-strong border-s ps-6.5">
      {run.events.map(entry => (
        <li key={entry.id} className="flex items-center gap-2 py-1 text-[11.5px]">
          {hasLabels && <span className="truncate text-mut">{entry.label}</span>}
          <span className="flex-1 text-faint">{formatTimeOfDay(parseServerTime(entry.at))}</span>
          <SignedAmount value={entry.amount} size={12} />
        </li>
      ))}
    </ul>
  )
}
