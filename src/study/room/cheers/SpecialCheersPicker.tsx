/*
 * Lets the student choose one paid cheer, compares its price with the balance and sends it with a
 * separate button. Only the chosen kind is state here; whether it still counts as chosen, how much
 * is missing and what is enabled are worked out from the card and the balance on each render.
 * Sending goes through the parent's onSend, which shares its mutation with the free tiles.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { useAfarinBalance, useAfarinBalanceKnown } from '@/economy/afarinBalance'
import { AfarinPrice } from '@/economy/widgets/AfarinPrice'
import { Button } from '@/ui/controls/Button'
import { cheerTable, type SpecialCheerKind } from '../data/cheers'
import { leagueTierName } from '../data/leagueTiers'
import type { RoomCard } from '../data/roomCard'
import type { CheerBurstState } from './CheersPanel'
import { CheerTile } from './CheerTile'

interface SpecialCheersPickerProps {
  card: RoomCard
  shared: boolean
  /** True while a cheer is being sent. */
  pending: boolean
  burst?: CheerBurstState
  /**
   * onSent runs only after a success, so a failed send leaves the choice in place for another try.
   */
  onSend: (kind: SpecialCheerKind, onSent: () => void) => void
}

/** The cheers that cost afarin. One is chosen first and sent with the button, since a slip would cost something. */
export function SpecialCheersPicker({ card, shared, pending, burst, onSend }: SpecialCheersPickerProps) {
  const balance = useAfarinBalance()
  const isKnown = useAfarinBalanceKnown()
  const [chosenKind, choose] = useState<SpecialCheerKind | null>(null)
  // The choice is checked against the card each time, so it lapses as soon as the kind is in
  // my_specials. That also covers a cheer whose answer was lost but which the refetched card shows
  // as given: onSent isn't called then, and chosenKind keeps its old value.
  const chosen = card.specials.find(({ kind }) => kind === chosenKind && !card.my_specials.includes(kind))
  // With a price of 30 and a balance of 12 this is 18; with a balance of 100 it is 0 and not -70.
  // An unknown balance gives 0 as well, so it doesn't block the button.
  const short = chosen && isKnown ? Math.max(0, chosen.price - balance) : 0
  // The balance is left out on purpose of the tiles: one that is too expensive can still be
  // chosen, and the button then tells how much is missing.
  const isEnabled = card.can_special && shared && !pending

  return (
    <div className="flex flex-col gap-3 border-line border-t pt-3.5">
      <div className="flex items-center gap-3">
        <div className="min-w-0 flex-1">
          <h4 className="font-black text-[14px] text-ink">سنگ تموم بذار</h4>
          <p className="text-[12px] text-mut">یه انگیزهٔ خاص با آفرینت؛ هر کدوم روزی یه بار</p>
        </div>
        {isKnown && (
          <span className="flex shrink-0 flex-col items-end font-bold text-[11px] text-faint">
            موجودی
            <span className="font-extrabold text-[13px]">
              <AfarinPrice price={balance} />
            </span>
          </span>
        )}
      </div>
      <fieldset aria-label="تشویق‌های خاص" className="grid min-w-0 grid-cols-2 gap-2">
        {card.specials.map(({ kind, price }, index) => {
          const { label, metal } = cheerTable[kind]
          const tier = leagueTierName(metal ?? 0)
          const isGiven = card.my_specials.includes(kind)
          // Compared with chosen and not with chosenKind, so that a lapsed choice no longer looks
          // selected. Pressing the chosen tile again clears it.
          const isChosen = kind === chosen?.kind
          return (
            <CheerTile
              key={kind}
              layout="row"
              kind={kind}
              state={isGiven ? 'on' : isChosen ? 'basket' : 'off'}
              meta={
                isGiven ? (
                  <span className="text-brand-text">رسید</span>
                ) : (
                  <>
                    {tier} • <AfarinPrice price={price} dim={isKnown && balance < price} />
                  </>
                )
              }
              label={isGiven ? `${label}، رسید` : `${label}، ${tier}، ${toPersianDigits(price)} آفرین`}
              disabled={!isEnabled || isGiven}
              shineDelaySeconds={1.2 * index}
              burst={burst?.kind === kind ? burst.n : undefined}
              onClick={() => choose(isChosen ? null : kind)}
            />
          )
        })}
      </fieldset>
      <Button
        block
        variant={chosen && short === 0 ? 'primary' : 'secondary'}
        disabled={!chosen || !isEnabled || short > 0}
        loading={pending && chosen !== undefined}
        onClick={() => chosen && onSend(chosen.kind, () => choose(null))}
      >
        {!chosen
          ? 'یکی رو انتخاب کن'
          : short > 0
            ? `هنوز ${toPersianDigits(short)} آفرین کم داری`
            : `بفرست برای ${card.first_name} • ${toPersianDigits(chosen.price)} آفرین`}
      </Button>
    </div>
  )
}
