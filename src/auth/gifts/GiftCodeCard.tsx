/*
 * Shows a gift as a card with a small picture, a caption, the giver and the amounts. The kind of
 * the gift decides between the wording for an invite and for a campaign, and GiftAmounts writes
 * the numbers. The card only displays: removing the gift is left to onRemove, and without that
 * handler there is no button, as in GiftLinkSheet.
 */
import { VelmorVessel } from '@/economy/widgets/VelmorVessel'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import type { CampaignOffer } from '../authRecords'
import { GiftAmounts } from './GiftAmounts'

/** The gift that waits for a new student, and who gives it. */
export function GiftCodeCard({ gift, onRemove }: { gift: CampaignOffer; onRemove?: () => void }) {
  const invite = gift.kind === 'invite'
  // The vessel's level is a fixed picture and doesn't show the gift's amount. The coin appears
  // only if the gift has afarin; the vessel then stands at 24 pixels instead of 15 to make room on
  // the left. An empty sponsor falls back to the gift's name.
  return (
    <section className="flex animate-[fadeUp_0.4s_var(--ease-out)] items-center gap-3 rounded-vm-xl bg-surf bg-linear-to-l from-brand/14 to-gold/12 py-3.5 ps-3 pe-3 inset-ring inset-ring-brand-line/60">
      <div className="relative h-13 w-15 shrink-0" aria-hidden="true">
        <div className="absolute top-0" style={{ left: gift.afarin > 0 ? 24 : 15 }}>
          <VelmorVessel free={40} freeCap={50} reserve={0} width={28} live={false} flame={false} />
        </div>
        {gift.afarin > 0 && (
          <span className="absolute bottom-0 left-0 rotate-12">
            <AfarinCoin size={30} />
          </span>
        )}
      </div>
      <div className="flex min-w-0 flex-1 flex-col gap-0.5">
        <p className="flex items-center gap-1.5 text-[11.5px] leading-5 font-bold text-mut">
          <Icon name={invite ? 'users' : 'gift'} size={14} className="shrink-0" />
          {invite ? 'هدیهٔ دعوت، برای ثبت‌نام' : 'هدیهٔ ثبت‌نام، روی هدیهٔ شروع'}
        </p>
        <p className="truncate text-[14px] leading-6 font-extrabold">از طرف {gift.sponsor || gift.name}</p>
        <GiftAmounts gift={gift} />
      </div>
      {onRemove && (
        <IconButton
          data-final
          label={invite ? 'برداشتن کد دعوت' : 'برداشتن کد هدیه'}
          size={36}
          round
          tone="plain"
          className="self-start text-mut"
          onClick={onRemove}
        >
          <Icon name="x" size={16} strokeWidth={2.4} />
        </IconButton>
      )}
    </section>
  )
}
