import { Fragment } from 'react'
import { formatPersianNumber } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { lotExpiryText, timeLeftText } from '../../expiryTexts'
import type { GiftLotSummary } from '../../walletSummary'
import { ClockIcon } from '../ClockIcon'

/** Gifts that expire within days, and what is left of their time. */
export function GiftExpiryRow({ gift, now, onAsk }: { gift: GiftLotSummary; now: number; onAsk?: () => void }) {
  const { total, soonest } = gift
  return (
    <div className="flex items-center gap-2.5 border-line border-t pt-3">
      <span className="grid size-8 shrink-0 place-items-center rounded-full bg-ember-quiet text-ember-text">
        <ClockIcon />
      </span>
      <div className="min-w-0 flex-1">
        <p className="font-extrabold text-[12.5px] text-ember-text">
          {soonest.amount < total
            ? `${formatPersianNumber(soonest.amount)} تا از هدیه‌ها`
            : `${formatPersianNumber(total)} ولمور هدیه`}
        </p>
        <p className="text-[11px] text-mut">
          <b>{timeLeftText(soonest.at, now)}</b> مونده، <ClockTimes text={lotExpiryText(soonest.at, now).text} />
        </p>
      </div>
      {onAsk && (
        <button
          type="button"
          onClick={onAsk}
          className="press-96 inline-flex h-8 shrink-0 items-center gap-1 rounded-full bg-ember-quiet px-3 font-extrabold text-[12px] text-ember-text"
        >
          از dazo بپرس
          <Icon name="fwd" size={14} />
        </button>
      )}
    </div>
  )
}

/** Clock times inside a text run left to right. */
function ClockTimes({ text }: { text: string }) {
  return text.split(/([۰-۹]+:[۰-۹]+)/).map((part, index) =>
    index % 2 ? (
      <span key={index} dir="ltr" className="tabular-nums">
        {part}
      </span>
    ) : (
      <Fragment key={index}>{part}</Fragment>
    ),
  )
}
