/*
 * Shows a footer over the bottom of the studio while there is something to save, buy, wait for or
 * report. `StudioFooter` picks one of two buttons by whether the basket holds anything, and both
 * call the same `studio.save`. Prices, total, balance and shortfall all come ready from `studio`;
 * the sole state kept here is whether the basket's list is unfolded. Connectivity is read
 * separately by the buy button and the status line, which apply the same conditions.
 */
import { type ReactNode, useState } from 'react'
import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Button } from '@/ui/controls/Button'
import { useOnline } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { AnimatePresence, m } from '@/ui/motion/m'
import { springs } from '@/ui/motion/presets'
import { itemName } from '../data/lookItems'
import type { Studio } from './useStudio'

interface FooterProps {
  studio: Studio
  /**
   * Puts the button that is showing into its loading state and keeps the footer up, even if the
   * look has nothing left to save.
   */
  isBusy: boolean
}

/** What the new look costs, and the one button that buys and saves it. */
export function StudioFooter({ studio, isBusy }: FooterProps) {
  const { basket, isDirty, error } = studio
  // Being busy or having an error is enough by itself. With an empty basket, a clean look and an
  // error, the footer stays so the message can be read, and the save button below it is disabled.
  // An empty string means there is no error.
  const isNeeded = isDirty || basket.length > 0 || isBusy || error !== ''
  return (
    <AnimatePresence initial={false}>
      {isNeeded && (
        <m.footer
          initial={{ y: 24, opacity: 0 }}
          animate={{ y: 0, opacity: 1, transition: springs.snappy }}
          exit={{ y: 24, opacity: 0, transition: { duration: 0.15 } }}
          className="absolute inset-x-0 bottom-0 z-20 flex flex-col gap-2.5 border-line border-t bg-(--study-bg-elev) px-4.5 pt-3 pb-3.5"
        >
          {basket.length > 0 && <Basket studio={studio} />}
          {error && (
            <p role="alert" className="text-center font-bold text-[12.5px] text-danger">
              {error}
            </p>
          )}
          {basket.length > 0 ? (
            <BuyButton studio={studio} isBusy={isBusy} />
          ) : (
            <SaveButton studio={studio} isBusy={isBusy} />
          )}
        </m.footer>
      )}
    </AnimatePresence>
  )
}

/**
 * Each reason that disables this button has its own line in `BasketStatus`: offline, balance not
 * known yet, or too little of it. A new reason here needs a message there, or the button would go
 * dead without a word.
 */
function BuyButton({ studio: { balance, shortfall, total, save }, isBusy }: FooterProps) {
  const isOnline = useOnline()
  return (
    // The footer rises over the things on offer, so the second tap on one of them would buy it.
    <Button
      isFinal
      variant="gold"
      size="xl"
      block
      loading={isBusy}
      disabled={!isOnline || balance === null || shortfall > 0}
      icon={<AfarinCoin size={20} />}
      trailing={<span className="ms-auto tabular-nums">{formatPersianNumber(total)}</span>}
      onClick={save}
    >
      بخر و ذخیره کن
    </Button>
  )
}

/**
 * Reached with an empty basket alone, so no price is shown. The wording for a clean look appears
 * when a busy state or an error holds the footer open after `isDirty` has turned false.
 */
function SaveButton({ studio: { isDirty, save }, isBusy }: FooterProps) {
  return (
    <>
      <Button size="xl" block loading={isBusy} disabled={!isDirty} onClick={save}>
        {isDirty ? 'ذخیره' : 'همه‌چی ذخیره‌ست'}
      </Button>
      <p className="text-center text-[11.5px] text-faint">یه بار ذخیره: هم میز تمرکزت، هم اتاق پروفایلت.</p>
    </>
  )
}

/**
 * The header with the count and the status stays visible, and the list unfolds below it. The ids
 * serve as React keys, so the basket must not hold the same one twice. The button that removes all
 * appears from two items on, since a single item has its own remove button.
 */
function Basket({ studio }: { studio: Studio }) {
  const { basket, priceOf, removeItem, removeAll } = studio
  // Lost when the basket empties while the footer stays, because the parent then unmounts this
  // component. The next item put in finds the list folded again.
  const [isOpen, setIsOpen] = useState(false)
  return (
    <div>
      <div className="flex items-center justify-between gap-3 text-[12.5px]">
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
          className="relative flex shrink-0 items-center gap-1.5 font-extrabold text-ink after:absolute after:-inset-2.5"
        >
          <span className="grid h-5.5 min-w-5.5 place-items-center rounded-full bg-gold px-1 font-black text-[12px] text-on-brand">
            {toPersianDigits(basket.length)}
          </span>
          تا تو سبد
          <Icon
            name="chev"
            size={14}
            strokeWidth={2.6}
            className={mergeClassNames('transition-transform duration-200', !isOpen && 'rotate-180')}
          />
        </button>
        <BasketStatus studio={studio} />
      </div>
      <AnimatePresence initial={false}>
        {isOpen && (
          <m.div
            initial={{ height: 0, opacity: 0 }}
            animate={{ height: 'auto', opacity: 1, transition: { duration: 0.22, ease: [0.22, 1, 0.36, 1] } }}
            exit={{ height: 0, opacity: 0, transition: { duration: 0.12 } }}
            className="overflow-hidden"
          >
            <ul className="no-scrollbar flex max-h-40 flex-wrap gap-1.5 overflow-y-auto pt-2.5">
              {basket.map(id => (
                <li
                  key={id}
                  className="flex h-9 items-center gap-1.5 rounded-full bg-sunk ps-3 font-bold text-[12px] text-ink inset-ring inset-ring-line"
                >
                  {itemName(id)}
                  <AfarinCoin size={13} />
                  <span className="text-gold-text tabular-nums">{toPersianDigits(priceOf(id))}</span>
                  <button
                    type="button"
                    aria-label={`برداشتن ${itemName(id)}`}
                    onClick={() => removeItem(id)}
                    className="grid h-9 w-8 place-items-center text-faint"
                  >
                    <Icon name="x" size={13} strokeWidth={2.8} />
                  </button>
                </li>
              ))}
              {basket.length > 1 && (
                <li>
                  <button type="button" onClick={removeAll} className="h-9 px-2.5 font-extrabold text-[12px] text-mut">
                    برداشتن همه
                  </button>
                </li>
              )}
            </ul>
          </m.div>
        )}
      </AnimatePresence>
    </div>
  )
}

/**
 * The order of the checks decides which message wins. Being offline comes first, as it blocks
 * buying whatever the balance is. The null check has to stand before the subtraction at the end,
 * which needs a number. With a balance of 120, a total of 50 and no shortfall, the last line says
 * that 70 will remain.
 */
function BasketStatus({ studio: { balance, total, shortfall } }: { studio: Studio }) {
  const isOnline = useOnline()
  if (!isOnline) return <Trouble>برای خرید باید آنلاین باشی.</Trouble>
  if (balance === null) return <span className="truncate text-mut">داریم موجودیت رو می‌گیریم…</span>
  if (shortfall > 0) return <Trouble>{toPersianDigits(shortfall)} آفرین کم داری</Trouble>
  return (
    <span className="truncate text-mut">
      بعدش <b className="font-extrabold text-ink tabular-nums">{formatPersianNumber(balance - total)}</b> آفرین می‌مونه
    </span>
  )
}

/**
 * Shared by the messages that block buying, so they stand out in the danger colour from the muted
 * lines for loading and for the remainder.
 */
const Trouble = ({ children }: { children: ReactNode }) => (
  <span className="truncate font-bold text-danger">{children}</span>
)
