/*
 * Shows the received cheers on the student's own card, and on another person's card the tiles for
 * sending one. GiveCheers holds one mutation and one burst state for both the free tiles and
 * SpecialCheersPicker, so a cheer in flight from either disables both. What has already been given
 * is read from the card prop and not kept in state here.
 */
import { useState } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Card } from '@/ui/surfaces/Card'
import { type CheerKind, cheerTable, freeCheerKinds } from '../data/cheers'
import type { RoomCard } from '../data/roomCard'
import { CheerStack } from './CheerStack'
import { CheerTile } from './CheerTile'
import { ReceivedCheers } from './ReceivedCheers'
import { SpecialCheersPicker } from './SpecialCheersPicker'
import { useSendCheer } from './useSendCheer'

/** The cheer that was sent last from an open card, and how many have been sent from it. */
export interface CheerBurstState {
  kind: CheerKind
  n: number
}

interface CheersPanelProps {
  card: RoomCard
  /** True while others see the student in the room. Only then can they send cheers. */
  shared: boolean
}

export const CheersPanel = ({ card, shared }: CheersPanelProps) =>
  card.is_self ? <ReceivedCheers cheers={card.cheers} /> : <GiveCheers card={card} shared={shared} />

function GiveCheers({ card, shared }: CheersPanelProps) {
  const { mutate, isPending } = useSendCheer(card)
  const [burst, setBurst] = useState<CheerBurstState>()
  const { first_name: name, my_cheer: mine } = card
  // isPending closes the gap between the press and the card's update, in which a second press
  // would send again.
  const canSend = card.can_cheer && !mine && shared && !isPending
  const title = mine ? `انرژیت به ${name} رسید` : `به ${name} انرژی بده`

  const send = (kind: CheerKind, onSent?: () => void) =>
    mutate(kind, {
      // React Query runs this after the hook's own onSuccess has finished, and not at all once the
      // component is unmounted. By then the cached card already counts the cheer.
      onSuccess() {
        // n counts across kinds: a first fire gives 1 and a crown after it gives 2. CheerTile uses
        // the number as the burst's key, so each sent cheer mounts a new burst.
        setBurst(last => ({ kind, n: (last?.n ?? 0) + 1 }))
        onSent?.()
      },
    })

  return (
    <Card tone="raised" className="flex flex-col gap-3.5">
      <div className="flex items-center gap-3">
        <div className="min-w-0 flex-1">
          <h3 className={mergeClassNames('truncate font-black text-[15px]', mine ? 'text-brand-text' : 'text-ink')}>
            {title}
          </h3>
          <p className="text-[12px] text-mut">{describeAllowance(card, shared)}</p>
        </div>
        <CheerStack cheers={card.cheers} size={26} tone="card" ground="var(--vm-raised)" />
      </div>
      <fieldset data-final aria-label={title} className="grid min-w-0 grid-cols-3 gap-2">
        {freeCheerKinds.map(kind => {
          const { label, line } = cheerTable[kind]
          const isMine = kind === mine
          return (
            <CheerTile
              key={kind}
              kind={kind}
              state={isMine ? 'on' : 'off'}
              meta={isMine ? <span className="text-brand-text">رسید</span> : line}
              label={`${label}، ${isMine ? 'رسید' : line}`}
              disabled={!canSend}
              burst={burst?.kind === kind ? burst.n : undefined}
              onClick={() => send(kind)}
            />
          )
        })}
      </fieldset>
      {card.specials.length > 0 && (
        <SpecialCheersPicker card={card} shared={shared} pending={isPending} burst={burst} onSend={send} />
      )}
    </Card>
  )
}

/**
 * The order decides which reason is told: a cheer already given to this person comes before not
 * being shared, and can_cheer matters only when neither applies.
 */
function describeAllowance({ my_cheer, can_cheer }: RoomCard, shared: boolean) {
  if (my_cheer) return 'فردا دوباره می‌تونی'
  if (!shared) return 'برای انرژی دادن، خودت باید تو جمع باشی'
  return can_cheer ? 'هر روز یکی رایگان' : 'سهم امروزت تموم شد؛ فردا دوباره'
}
