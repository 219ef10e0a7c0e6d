/*
 * Writes a gift's amounts in one line, each in its own colour, and leaves out those that are zero.
 */
import { Fragment } from 'react'
import { formatPersianNumber } from '@/core/format/persian'
import type { CampaignOffer } from '../authRecords'

/** +۲۰ ولمور و +۱۰۰ آفرین */
export function GiftAmounts({ gift }: { gift: CampaignOffer }) {
  // With velmor 20 and afarin 0 one entry is left, and no joining word is drawn, since that stands
  // only before later entries. With both at zero nothing is rendered.
  const amounts = [
    { amount: gift.velmor, name: 'ولمور', color: 'text-brand-text' },
    { amount: gift.afarin, name: 'آفرین', color: 'text-gold-text' },
  ].filter(({ amount }) => amount > 0)
  if (amounts.length === 0) return null
  return (
    <span className="flex flex-wrap items-baseline gap-x-1.5 text-[15px] font-black">
      {amounts.map(({ amount, name, color }, index) => (
        <Fragment key={name}>
          {index > 0 && <span className="text-[12px] font-bold text-faint">و</span>}
          <span className={color}>
            <bdi dir="ltr">+{formatPersianNumber(amount)}</bdi> {name}
          </span>
        </Fragment>
      ))}
    </span>
  )
}
