import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { CounselCalendarArt } from '../CounselCalendarArt'
import type { CounselOffer } from '../counselCardRecords'
import { CounselFeatureList } from './CounselFeatureList'

const titles: Record<CounselOffer['reason'], string> = {
  plan: 'برنامه‌ات رو مشاور دقیق می‌چینه',
  exam: 'آزمون آزمایشی کار مشاوره',
  konkur: 'برای کنکور، مشاور کنارته',
  finals: 'برای امتحان نهایی، مشاور کنارته',
}

interface CounselOfferCardProps {
  offer: CounselOffer
  /** Says what a message costs. */
  price: string
  disabled: boolean
  onGo: () => void
}

/** Offers to go on with the counsellor. */
export const CounselOfferCard = ({ offer, price, disabled, onGo }: CounselOfferCardProps) => (
  <section
    aria-label="مشاور تحصیلی"
    className="flex flex-col gap-3.5 rounded-vm-xl bg-surf p-4 inset-ring inset-ring-ember/25"
  >
    <header data-stagger className="flex items-center gap-3">
      <CounselCalendarArt size={40} />
      <div className="min-w-0">
        <p className="font-extrabold text-[11.5px] text-ember-text">مشاور تحصیلی تو</p>
        <h3 className="font-black text-[15px] text-ink leading-6">{titles[offer.reason]}</h3>
      </div>
    </header>
    <div data-stagger>
      <CounselFeatureList />
    </div>
    <div data-stagger className="flex flex-col gap-2">
      <Button block variant="ember" icon={<Icon name="cal" size={17} />} disabled={disabled} onClick={onGo}>
        برو سراغ مشاور
      </Button>
      <p className="text-center text-[11.5px] text-faint leading-5">سؤالت همونجا تو کادر می‌مونه • {price}</p>
    </div>
  </section>
)
