import { memo, useLayoutEffect, useRef } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { AfarinPrice } from '@/economy/widgets/AfarinPrice'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import type { AvatarConfig } from '../../data/avatar'
import { isGift } from '../../data/itemPrices'
import { itemsBySlot } from '../../data/lookItems'
import type { StudioLook } from '../studioLook'
import { hasFields, type LookPatch, togglePatch } from '../studioRules'
import { ItemOptionCard } from './ItemOptionCard'
import { OptionPreview, type PictureFraming } from './OptionPreview'

export interface LookOption {
  label: string
  /** The first field says which item the option needs. */
  patch: LookPatch
}

type LookSlot = keyof ReturnType<typeof itemsBySlot>

interface ItemOptionStripProps {
  options: readonly LookOption[]
  studio: StudioLook
  /** What the pictures show of the look. */
  framing: PictureFraming
}

/** A row of choices, each with a still picture of the look that it gives. */
export function ItemOptionStrip({ options, studio, framing }: ItemOptionStripProps) {
  const { look, pictured, saved, owned, balance, priceOf, patch } = studio
  const choose = useLatestCallback((option: LookOption) => patch(togglePatch(look, saved, option.patch)))
  const row = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => centrePressed(row.current), [])

  return (
    <div
      ref={row}
      data-base-ui-swipe-ignore=""
      className="swipe-row -mx-4.5 snap-x scroll-px-4.5 gap-2 overscroll-x-contain px-4.5"
    >
      {options.map(option => {
        const item = itemsBySlot({ ...look, ...option.patch })[Object.keys(option.patch)[0] as LookSlot]
        const price = item ? priceOf(item) : 0
        return (
          <LookOptionCard
            key={option.label}
            option={option}
            pictured={pictured}
            framing={framing}
            isChosen={hasFields(look, option.patch)}
            cost={!item ? 'free' : owned.has(item) ? 'owned' : isGift(item) ? 'gift' : 'locked'}
            price={price}
            isShort={balance !== null && balance < price}
            onChoose={choose}
          />
        )
      })}
    </div>
  )
}

interface LookOptionCardProps {
  option: LookOption
  pictured: AvatarConfig
  framing: PictureFraming
  isChosen: boolean
  cost: 'free' | 'owned' | 'gift' | 'locked'
  price: number
  /** The balance is below the price. */
  isShort: boolean
  onChoose: (option: LookOption) => void
}

/** A tap changes one or two of the many cards, and only those are rendered again at once. */
const LookOptionCard = memo(function LookOptionCard({
  option,
  pictured,
  framing,
  isChosen,
  cost,
  price,
  isShort,
  onChoose,
}: LookOptionCardProps) {
  const words = { free: 'رایگان', owned: 'مال تو', gift: 'هدیه‌ایه', locked: `${toPersianDigits(price)} آفرین` }[cost]
  const chosen = cost === 'locked' ? 'basket' : 'on'
  return (
    <ItemOptionCard
      name={option.label}
      label={`${option.label}، ${words}`}
      state={cost === 'gift' ? 'gift' : isChosen ? chosen : 'off'}
      className="w-23 shrink-0 snap-start"
      art={<OptionPreview config={{ ...pictured, ...option.patch }} framing={framing} />}
      meta={
        cost === 'locked' ? (
          <AfarinPrice price={price} dim={isShort} />
        ) : (
          <span className={cost === 'owned' ? 'text-brand-text' : 'text-faint'}>{words}</span>
        )
      }
      onClick={() => cost !== 'gift' && onChoose(option)}
    />
  )
})

/** Shows the chosen card, if the row begins with others. It scrolls the row alone, not the frames around it. */
function centrePressed(row: HTMLElement | null) {
  const card = row?.querySelector<HTMLElement>('[aria-pressed="true"]')
  if (!row || !card) return
  const frame = row.getBoundingClientRect()
  const { left, right, width } = card.getBoundingClientRect()
  if (left >= frame.left && right <= frame.right) return
  row.scrollLeft += left + width / 2 - (frame.left + frame.width / 2)
}
