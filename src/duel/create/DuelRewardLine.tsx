import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import type { DuelList } from '../data/duelRecords'

/** What a duel gives those who play it. Renders nothing if a win gives nothing. */
export function DuelRewardLine({
  winAfarin,
  drawAfarin,
  minCorrect,
}: Pick<DuelList, 'winAfarin' | 'drawAfarin' | 'minCorrect'>) {
  if (winAfarin <= 0) return null
  return (
    <div className="flex items-center gap-2.5 rounded-vm-lg bg-gold-quiet px-3 py-2.5">
      <AfarinCoin size={30} className="shrink-0" />
      <div className="min-w-0 flex-1">
        <p className="font-extrabold text-[13px] text-gold-text">
          برنده <Gain>{winAfarin}</Gain> آفرین
          {drawAfarin > 0 && (
            <>
              {' '}
              • مساوی <Gain>{drawAfarin}</Gain> هر کدوم
            </>
          )}
        </p>
        {minCorrect > 0 && (
          <p className="text-[11.5px] text-mut">{toPersianDigits(`با حداقل ${minCorrect} جواب درست از ۹`)}</p>
        )}
      </div>
    </div>
  )
}

const Gain = ({ children }: { children: ReactNode }) => <bdi dir="ltr">+{toPersianDigits(children)}</bdi>
