import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { AfterRoundCard } from './AfterRoundCard'
import { BookLine } from './BookLine'
import { CardActionButton } from './CardActionButton'

interface PaidQuizOfferCardProps {
  title: string
  name: string
  sub: string
  book: BookRecord | null
  /** In velmor; absent while it is unknown. */
  cost?: number
  costExact: boolean
  /** In afarin, for each right answer. */
  reward?: number
  cta: string
  enter: boolean
  onStart: () => void
  /** Lets the student say which book was read, when the round had none. */
  onPick?: () => void
  onDismiss: () => void
}

/** The offer to have the tutor make a quiz, which costs velmor. */
export function PaidQuizOfferCard(props: PaidQuizOfferCardProps) {
  const { title, name, sub, book, cost, costExact, reward, cta, enter, onStart, onPick, onDismiss } = props
  const isAlone = !cost || !reward
  return (
    <AfterRoundCard label="آزمونک بعد از تمرکز" tint="info" enter={enter} closeLabel="الان نه" onClose={onDismiss}>
      <p className="flex min-h-6 items-center gap-2 pe-8 font-bold text-[12px] text-mut">
        <span className="grid size-5 place-items-center rounded-full bg-brand text-on-brand">
          <Icon name="check" size={11} strokeWidth={3.4} />
        </span>
        دور تمرکز تموم شد
      </p>
      <h2 className="font-black text-[18px] leading-8">{title}</h2>
      {!book && onPick ? (
        <button
          type="button"
          onClick={onPick}
          className="press-98 flex items-center gap-2 rounded-vm-lg bg-raised p-2.5 inset-ring inset-ring-line-strong"
        >
          <span className="min-w-0 flex-1">
            <BookLine book={null} name={name} sub={sub} />
          </span>
          <span className="flex shrink-0 items-center gap-1 font-bold text-[12px] text-info">
            انتخاب
            <Icon name="fwd" size={13} strokeWidth={2.6} />
          </span>
        </button>
      ) : (
        <BookLine book={book} name={name} sub={sub} />
      )}
      {(cost || reward) && (
        <div className="flex divide-x divide-x-reverse divide-line rounded-vm-lg bg-sunk py-2.5">
          {cost && (
            <OfferStatCell
              icon={<VelmorIcon size={19} beside="box" />}
              value={toPersianDigits(`${costExact ? '' : '≈ '}${cost} ولمور`)}
              label="هزینهٔ آزمونک"
              alone={isAlone}
            />
          )}
          {reward && (
            <OfferStatCell
              icon={<AfarinCoin size={19} />}
              value={toPersianDigits(`+${reward}`)}
              unit="آفرین"
              label="هر جواب درست"
              alone={isAlone}
            />
          )}
        </div>
      )}
      <CardActionButton onClick={onStart}>{cta}</CardActionButton>
    </AfterRoundCard>
  )
}

interface OfferStatCellProps {
  icon: ReactNode
  value: string
  unit?: string
  label: string
  /** Lays the cell out in one row, because nothing stands beside it. */
  alone: boolean
}

const OfferStatCell = ({ icon, value, unit, label, alone }: OfferStatCellProps) => (
  <p
    className={mergeClassNames('flex flex-1 items-center justify-center gap-x-2 px-3', !alone && 'flex-col gap-y-0.5')}
  >
    <span className="flex items-center gap-1.5 font-extrabold text-[14px] text-ink">
      {icon}
      <bdi>{value}</bdi>
      {unit && <span className="text-[12px] text-mut">{unit}</span>}
    </span>
    <span className="text-[11px] text-mut">{label}</span>
  </p>
)
