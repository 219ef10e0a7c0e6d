/*
 * Lists today's cheers by kind, each badge with its count and label, or a hint when there are
 * none. It keeps no state and works from the counts it is handed.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Card } from '@/ui/surfaces/Card'
import { type CheerCounts, cheerKinds, cheerTable, summarizeCheers } from '../data/cheers'
import { CheerBadge } from './CheerBadge'

/** The cheers that the student got today, on their own card. */
export function ReceivedCheers({ cheers }: { cheers: CheerCounts }) {
  // CheerStack caps the kinds at a few badges; here the limit is the number of known kinds, so
  // none is cut off. Kinds with a count of 0 are left out, so counts that are all 0 lead to the
  // hint, just as an empty record does.
  const { kinds } = summarizeCheers(cheers, cheerKinds.length)
  return (
    <Card tone="raised" className="flex flex-col gap-3.5">
      <div>
        <h3 className="font-black text-[15px] text-ink">انرژی‌هایی که امروز گرفتی</h3>
        <p className="text-[12px] text-mut">از بقیهٔ اتاق، برای همین که داری می‌خونی</p>
      </div>
      {kinds.length > 0 ? (
        <ul className="grid grid-cols-4 gap-x-1 gap-y-3">
          {kinds.map(kind => (
            <li key={kind} className="flex min-w-0 flex-col items-center gap-1.5 text-center">
              <span className="relative">
                <CheerBadge kind={kind} size={38} />
                <span className="absolute -end-2 -top-1 grid h-4.5 min-w-4.5 place-items-center rounded-full bg-[#10151C] px-1 font-extrabold text-[10.5px] text-white ring-2 ring-raised">
                  {toPersianDigits(cheers[kind])}
                </span>
              </span>
              <span className="font-bold text-[11px] text-ink leading-snug">{cheerTable[kind].label}</span>
            </li>
          ))}
        </ul>
      ) : (
        <p className="text-[13px] text-mut leading-relaxed">
          هنوز چیزی نرسیده؛ یه دور تمرکز بزن تا بقیه ببیننت و بهت انرژی بدن.
        </p>
      )}
    </Card>
  )
}
