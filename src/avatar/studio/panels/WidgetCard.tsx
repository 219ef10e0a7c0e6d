import { useEffect, useState } from 'react'
import { AfarinPrice } from '@/economy/widgets/AfarinPrice'
import type { AvatarConfig } from '../../data/avatar'
import { isGift } from '../../data/itemPrices'
import type { RoomWidget } from '../../data/roomWidgets'
import { RoomWidgetArt } from '../../widgets/RoomWidgetArt'
import { reactionMs } from '../../widgets/widgetReaction'
import { ItemOptionCard } from '../controls/ItemOptionCard'

interface WidgetCardProps {
  widget: RoomWidget
  /** The look whose wall is behind the widget. */
  look: AvatarConfig
  isInRoom: boolean
  isOwned: boolean
  price: number
  isAffordable: boolean
  /** The name of the widget whose place it would take. */
  replaces?: string
  onToggle: () => void
}

export function WidgetCard({
  widget: { id, name, fresh },
  look,
  isInRoom,
  isOwned,
  price,
  isAffordable,
  replaces,
  onToggle,
}: WidgetCardProps) {
  const [isReacting, setIsReacting] = useState(false)
  useEffect(() => {
    if (!isReacting) return
    const timer = setTimeout(() => setIsReacting(false), reactionMs)
    return () => clearTimeout(timer)
  }, [isReacting])

  const isLocked = isGift(id) && !isOwned
  const effect = isInRoom ? 'تو اتاقه؛ برای برداشتن بزن' : replaces ? `بذار جای ${replaces}` : 'بذار تو اتاق'
  const state = isInRoom ? (isOwned ? 'on' : 'basket') : 'off'
  return (
    <ItemOptionCard
      name={name}
      label={`${name}، ${isLocked ? 'هدیه‌ایه' : effect}`}
      state={isLocked ? 'gift' : state}
      action={replaces ? 'swap' : 'add'}
      fresh={fresh && !isOwned}
      art={<RoomWidgetArt id={id} config={look} reacting={isReacting} className="h-21 w-full" />}
      meta={
        isOwned ? (
          <span className="text-brand-text">مال تو</span>
        ) : isLocked ? (
          <span className="text-faint">هدیه‌ایه</span>
        ) : (
          <AfarinPrice price={price} dim={!isAffordable && !isInRoom} />
        )
      }
      onClick={() => {
        if (isLocked) return
        if (!isInRoom) setIsReacting(true)
        onToggle()
      }}
    />
  )
}
