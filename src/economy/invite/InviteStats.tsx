/*
 * Shows what the student's invitations have brought so far. Both components get plain numbers and
 * hold no state.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import { signedAmount } from '../balanceChange'
import { BrandCircle, OfferRow } from '../sheets/OfferRow'

export function InviteStatsCard({ joined, earned, gift }: { joined: number; earned: number; gift: number }) {
  // Two zeros would say little, so before the first friend joins the card offers the gift for one
  // instead. `gift` is used only here.
  if (joined === 0) {
    return (
      <Card tone="raised">
        <OfferRow
          art={<BrandCircle icon="users" />}
          title="هنوز کسی با لینکت نیومده"
          line={`هر دوستی که بیاد، ${toPersianDigits(gift)} ولمور هم برای تو`}
        />
      </Card>
    )
  }
  return (
    <Card tone="raised" className="grid grid-cols-2 divide-x divide-line text-center text-[12px] text-mut">
      <p>
        <b className="block font-black text-[24px] text-ink">{toPersianDigits(joined)}</b>
        دوست اومدن
      </p>
      <p>
        <b dir="ltr" className="block font-black text-[24px] text-brand-text">
          {signedAmount(earned)}
        </b>
        ولمور هدیه گرفتی
      </p>
    </Card>
  )
}

export function InvitePendingNote({ pending, questions }: { pending: number; questions: number }) {
  // Without required questions there is nothing left for a friend to do, so the note would make no
  // sense.
  if (pending <= 0 || questions <= 0) return null
  // The numbers go in with Latin digits, and the whole sentence is converted at once below. One
  // friend gets a singular sentence, two or more get their count.
  const who = pending === 1 ? 'یه دوستت هنوز شروع نکرده؛ وقتی ' : `${pending} تا از دوست‌هات هنوز شروع نکردن؛ هر کدوم `
  return (
    <p className="flex gap-1.5 px-1 text-[12px] text-mut leading-5">
      <Icon name="hourglass" size={14} className="mt-0.5 shrink-0" />
      {toPersianDigits(`${who}${questions} تا سؤال بپرسه، ولمورش برات میاد.`)}
    </p>
  )
}
