import { useContext, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { parseServerTime } from '@/economy/economyRecords'
import { useCountdown } from '@/economy/useCountdown'
import { VelmorVessel } from '@/economy/widgets/VelmorVessel'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { m } from '@/ui/motion/m'
import { Card } from '@/ui/surfaces/Card'
import { cardEntranceContext } from '../../answer/CardEntrance'
import { velmorPrice } from '../../velmorPrice'
import type { VelmorOut } from '../cardRecords'
import { photosGoneText } from '../photoPick'
import { convertedVelmor, refillCountdown } from './velmorOutRules'

interface OutOfVelmorCardProps {
  out: VelmorOut
  /** The question's photos are gone, so it can't be asked again. */
  photosGone: boolean
  /** The velmor that the student can spend. */
  available: number
  /** How much of it are gifts that expire. */
  gift?: number
  /** The question is being asked by itself. */
  asking: boolean
  onAsk: () => void
  /** What a fast answer to the question costs. Null if there is no cheaper one. */
  fastCost: number | null
  onAskFast: () => void
  /** Afarin per velmor. */
  convertRate: number
  /** Why nothing can be converted now. */
  convertBlocked: string | null
  converting: boolean
  onConvert: () => void
  /** What an invited friend brings, in velmor. */
  inviteGift?: number
  onInvite: () => void
  /** False if prices are estimates. */
  exact?: boolean
}

/** Takes the place of an answer that the student couldn't pay for. */
export function OutOfVelmorCard({
  out: { needed, wallet },
  photosGone,
  available,
  gift = 0,
  asking,
  onAsk,
  fastCost,
  onAskFast,
  convertRate,
  convertBlocked,
  converting,
  onConvert,
  inviteGift = 0,
  onInvite,
  exact = false,
}: OutOfVelmorCardProps) {
  const [enters] = useState(useContext(cardEntranceContext))
  const isEnough = available >= needed
  const free = Math.min(available, wallet.freeCap + gift)
  // If one conversion isn't enough, the button stays for the next, which must be meant.
  const isStrayTap = useStrayTap(available)

  return (
    <m.div
      initial={enters && { opacity: 0, y: 12, scale: 0.98 }}
      animate={{ opacity: 1, y: 0, scale: 1 }}
      transition={{ type: 'spring', stiffness: 300, damping: 26 }}
    >
      <Card tone="raised" pad="lg" className="flex flex-col gap-3">
        <header className="flex items-center gap-3">
          <VelmorVessel
            width={30}
            free={isEnough ? free : 0}
            freeCap={wallet.freeCap}
            reserve={isEnough ? available - free : 0}
          />
          <div className="min-w-0 flex-1">
            <p className="font-extrabold text-[15px] text-ink leading-7">
              {isEnough ? 'ولمور برگشت!' : 'ولمورِ این سؤال کافی نیست'}
            </p>
            <p className="text-[12.5px] text-mut leading-5">{statusLine({ isEnough, asking, photosGone })}</p>
          </div>
        </header>
        {isEnough ? (
          photosGone || (
            <Button block loading={asking} icon={<Icon name="send" size={17} strokeWidth={2.2} />} onClick={onAsk}>
              {`جوابش رو بگیر، ${velmorPrice(needed, exact)}`}
            </Button>
          )
        ) : (
          <>
            {fastCost !== null && available >= fastCost && (
              <Button block icon={<Icon name="bolt" size={17} strokeWidth={2.2} />} onClick={onAskFast}>
                {`فوری بپرس، ${velmorPrice(fastCost, exact)}`}
              </Button>
            )}
            <Button
              variant="secondary"
              block
              loading={converting}
              disabled={convertBlocked !== null}
              icon={<Icon name="swap" size={17} strokeWidth={2.2} />}
              onClick={event => isStrayTap(event, 'final') || onConvert()}
            >
              {toPersianDigits(`${convertedVelmor * convertRate} آفرین ← ${convertedVelmor} ولمور`)}
            </Button>
            {inviteGift > 0 && (
              <Button variant="tonal" block icon={<Icon name="users" size={17} strokeWidth={2.2} />} onClick={onInvite}>
                دوستت رو دعوت کن، <bdi dir="ltr">+{toPersianDigits(inviteGift)}</bdi> ولمور
              </Button>
            )}
          </>
        )}
        {!isEnough && convertBlocked && <p className="text-[12.5px] text-mut leading-5">{convertBlocked}</p>}
        {!isEnough && wallet.nextRefillAt && (
          <RefillLine step={wallet.refillStep} at={parseServerTime(wallet.nextRefillAt)} />
        )}
      </Card>
    </m.div>
  )
}

function statusLine({ isEnough, asking, photosGone }: { isEnough: boolean; asking: boolean; photosGone: boolean }) {
  if (photosGone) return photosGoneText
  if (asking) return 'دارم جوابش رو می‌گیرم…'
  if (isEnough) return 'سؤالت هنوز اینجاست؛ با یه ضربه جوابش رو می‌گیری.'
  return 'سؤالت ذخیره شد؛ ولمور که برگرده، خودش جواب می‌گیره.'
}

function RefillLine({ step, at }: { step: number; at: number }) {
  const seconds = useCountdown(at, 1000)
  if (!seconds) return null
  const left = refillCountdown(seconds)
  return (
    <p className="flex items-center gap-1.5 text-[12.5px] text-mut">
      <Icon name="clock" size={14} strokeWidth={2.2} />
      <b dir="ltr" className="text-brand-text">
        +{toPersianDigits(step)}
      </b>
      رایگان تا
      <b dir={left.includes('روز') ? 'rtl' : 'ltr'} className="font-mono text-ink">
        {left}
      </b>
    </p>
  )
}
