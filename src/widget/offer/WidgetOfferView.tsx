import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { InstallSteps } from '@/profile/install/InstallSteps'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import type { WidgetGift } from '../data/widgetRecords'
import type { WidgetOfferStep } from './useWidgetPinFlow'
import { WidgetSlideshow } from './WidgetSlideshow'
import css from './widgetOffer.module.css'
import type { WidgetSlide } from './widgetSlides'

const invitation = 'شعله‌ت رو بیار رو صفحهٔ اصلی'

const texts: Record<WidgetOfferStep, { title: string; body: string }> = {
  pin: { title: invitation, body: 'هر بار که گوشیتو باز کنی، جلوی چشمته.' },
  waiting: { title: invitation, body: 'توی پنجره‌ای که باز شد «اضافه کردن» رو بزن.' },
  retry: { title: 'ویجت هنوز اضافه نشده', body: 'یه بار دیگه بزن، یا خودت از صفحهٔ اصلی اضافه‌ش کن:' },
  manual: { title: invitation, body: 'سه قدم، چند ثانیه:' },
  added: { title: 'ویجت اومد رو صفحهٔ اصلی!', body: 'از این به بعد شعله‌ت همیشه جلوی چشمته.' },
}

const widgetManualSteps = [
  {
    icon: 'hand',
    text: (
      <>
        یه جای خالیِ صفحهٔ اصلی رو <b>نگه دار</b>
      </>
    ),
  },
  {
    icon: 'layers',
    text: (
      <>
        گزینهٔ <b>ویجت‌ها</b> (Widgets) رو بزن
      </>
    ),
  },
  {
    icon: 'plus',
    text: (
      <>
        <b>ولمور</b> رو پیدا کن و بکشش رو صفحه
      </>
    ),
  },
] as const

interface WidgetOfferViewProps {
  open: boolean
  step: WidgetOfferStep
  slides: WidgetSlide[]
  gift: WidgetGift | undefined
  onAdd: () => void
  onClose: () => void
  layer?: number
}

/** The sheet that invites the student to put the widget on the phone's home screen, and helps with it. */
export function WidgetOfferView({ open, step, slides, gift, onAdd, onClose, layer = 96 }: WidgetOfferViewProps) {
  const { title, body } = texts[step]
  const isAdded = step === 'added'
  const wasOffered = useOfferedGift(open, gift)
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title={title} maxHeight="94%" layer={layer}>
      <div data-widget-offer={step} className="flex min-h-0 flex-col text-center">
        <div className="no-scrollbar flex min-h-0 flex-col items-center overflow-y-auto px-5 pt-1 *:shrink-0">
          <div className="relative">
            <WidgetSlideshow slides={slides} paused={!open} />
            {isAdded && (
              <span className={css.addedBadge}>
                <Icon name="check" size={22} strokeWidth={3} />
              </span>
            )}
          </div>
          <div
            key={step}
            className="flex animate-[fadeUp_0.4s_var(--ease-out)] flex-col items-center motion-reduce:animate-none"
          >
            <GiftPill isAdded={isAdded} wasOffered={wasOffered} gift={gift} />
            {/* The sheet itself has a heading for screen readers. */}
            <p className="mt-3 font-black text-[19px] text-ink leading-snug">{title}</p>
            <p className="mt-1.5 text-[13.5px] text-mut leading-relaxed">{body}</p>
          </div>
          {(step === 'manual' || step === 'retry') && (
            <div className="mt-3.5 w-full">
              <InstallSteps steps={widgetManualSteps} />
            </div>
          )}
        </div>
        <div className="flex shrink-0 flex-col gap-1.5 px-5 pt-4 pb-5">
          {isAdded || step === 'manual' ? (
            <Button size="lg" block onClick={onClose}>
              {isAdded ? 'عالیه' : 'فهمیدم'}
            </Button>
          ) : (
            <>
              <Button
                size="lg"
                block
                loading={step === 'waiting'}
                icon={<Icon name={step === 'retry' ? 'refresh' : 'plus'} size={19} strokeWidth={2.4} />}
                onClick={onAdd}
              >
                {step === 'retry' ? 'دوباره امتحان کن' : 'اضافه کردن به صفحهٔ اصلی'}
              </Button>
              <Button variant="ghost" block onClick={onClose}>
                فعلاً نه
              </Button>
            </>
          )}
        </div>
      </div>
    </StudyDrawer>
  )
}

/** Names the gift while it can be had, and says so when it has just come. */
function GiftPill({
  isAdded,
  wasOffered,
  gift,
}: {
  isAdded: boolean
  wasOffered: boolean
  gift: WidgetGift | undefined
}) {
  if (!gift || gift.amount <= 0) return null
  if (isAdded ? !wasOffered || !gift.claimed : gift.claimed) return null
  const amount = toPersianDigits(gift.amount)
  return (
    <span className="mt-3 inline-flex items-center gap-1.5 rounded-full bg-gold-quiet py-1 ps-1.5 pe-3 font-extrabold text-[13px] text-gold-text">
      <AfarinCoin size={22} />
      {isAdded ? (
        <span>
          <bdi dir="ltr">+{amount}</bdi> آفرین برات اومد
        </span>
      ) : (
        <span>{amount} آفرین هدیه می‌گیری</span>
      )}
    </span>
  )
}

/** Returns whether the gift was there to be had at some moment since the sheet opened. */
function useOfferedGift(open: boolean, gift: WidgetGift | undefined) {
  const isOffered = gift !== undefined && !gift.claimed
  const [seen, setSeen] = useState({ open, isOffered })
  // It stays as it was while the sheet closes, and begins anew when the sheet opens.
  const next = { open, isOffered: isOffered || (seen.isOffered && (seen.open || !open)) }
  if (next.open !== seen.open || next.isOffered !== seen.isOffered) setSeen(next)
  return next.isOffered
}
