import { Button } from '@/ui/controls/Button'
import { Card } from '@/ui/surfaces/Card'
import { signedAmount } from '../../balanceChange'
import { useEconomyConfig } from '../../economyConfig'
import { AfarinConvertCard } from '../convert/AfarinConvertCard'
import { BrandCircle, OfferRow } from '../OfferRow'
import { SheetSection } from '../SheetSection'
import { RedeemCodeCard } from './RedeemCodeCard'

/** The ways to get velmor without paying. */
export function FreeVelmorSection({ onInvite }: { onInvite: () => void }) {
  const { inviter_velmor, invitee_velmor } = useEconomyConfig().invite
  return (
    <SheetSection title="مجانی هم می‌شه">
      <AfarinConvertCard />
      {inviter_velmor > 0 && (
        <Card tone="raised">
          <OfferRow
            art={<BrandCircle icon="users" />}
            title="دوستت رو بیار"
            line={
              <>
                {inviter_velmor === invitee_velmor ? 'هر دوتون' : 'تو'}{' '}
                <b className="text-brand-text">
                  <bdi dir="ltr">{signedAmount(inviter_velmor)}</bdi> ولمور
                </b>{' '}
                هدیه می‌گیرید
              </>
            }
            end={
              <Button variant="tonal" size="sm" onClick={onInvite}>
                دعوت
              </Button>
            }
          />
        </Card>
      )}
      <RedeemCodeCard />
    </SheetSection>
  )
}
