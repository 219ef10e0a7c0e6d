/*
 * Fills a drawer with the state of the student's ice and with an explanation of how ice works. The
 * caller owns `open`, and both the drawer and its header report closing through onClose. IceState
 * comes first with the count, the refill day and the tokens, and offers a round of study only
 * while the flame is frozen. The example and four numbered rows follow, whose texts take just the
 * monthly amount from `freeze`.
 */
import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { EmberFlame } from '@/ui/marks/EmberFlame'
import { IceFlameIcon } from '@/ui/marks/IceFlameIcon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { formatDayAndMonth } from '../../data/days/calendar'
import type { FreezeInfo } from '../streak/useStreakWeek'
import { IceBadge, IceExample } from './IceExample'
import { IceToken, IceTokenRow } from './IceToken'

interface IceSheetProps {
  /**
   * The sheet doesn't change this itself. It asks for that through onClose, and stays open if the
   * caller does nothing.
   */
  open: boolean
  /**
   * The count at the top and the numbers in the explanation both come from this object, so they
   * agree on the monthly amount.
   */
  freeze: FreezeInfo
  onClose: () => void
  /**
   * Called by the button in the frozen state. The sheet doesn't close itself then, so a caller
   * that wants it gone has to see to that too.
   */
  onOpenFocus: () => void
}

/** Explains how ice keeps the flame alight, and offers a round while it does. */
export function IceSheet({ open, freeze, onClose, onOpenFocus }: IceSheetProps) {
  // Digits as text, for the title of the first row and the example in the last one. With 3 the
  // example says that three days in a row without study use up all three pieces, and that a fourth
  // such day puts out the flame. IceState still gets the plain numbers, since it has to count
  // tokens.
  const perMonth = toPersianDigits(freeze.perMonth)
  // The drawer's callback reports opening as well as closing. The `||` lets only a false through
  // to onClose, so an opening is not mistaken for a wish to close.
  return (
    <StudyDrawer open={open} onOpenChange={isOpen => isOpen || onClose()} title="یخ شعله" maxHeight="92%">
      <SheetHeader title="یخ شعله" subtitle="روزی که نتونی بخونی، شعله‌ت خاموش نمی‌شه" onClose={onClose} />
      <ScrollColumn>
        <IceState freeze={freeze} onOpenFocus={onOpenFocus} />
        <h3 className="px-1 font-black text-[14px] text-ink">چطور کار می‌کنه</h3>
        <IceExample />
        <ol className="flex flex-col gap-4 px-1 pt-1">
          <IceExplainerRow n={1} icon={<IceToken size={36} />} title={`هر ماه ${perMonth} تا یخ`}>
            اول هر ماه شمسی دوباره پر می‌شه؛ یخ ماه قبل جمع نمی‌شه.
          </IceExplainerRow>
          <IceExplainerRow
            n={2}
            icon={
              <span className="grid size-9 place-items-center rounded-full bg-info-quiet text-info">
                <Icon name="check" size={18} strokeWidth={2.6} />
              </span>
            }
            title="خودش خرج می‌شه"
          >
            روزی که تموم بشه و نخونده باشی، یه یخ اون روز رو نگه می‌داره. لازم نیست کاری بکنی.
          </IceExplainerRow>
          <IceExplainerRow n={3} icon={<IceBadge size={36} />} title="به روزهای شعله اضافه نمی‌شه">
            روز یخ‌زده فقط نمی‌ذاره شعله خاموش شه؛ روزهای شعله با روزهایی که می‌خونی بالا می‌ره.
          </IceExplainerRow>
          <IceExplainerRow
            n={4}
            icon={
              <span className="grid size-9 place-items-center rounded-full bg-raised text-mut inset-ring inset-ring-line">
                <EmberFlame size={18} tone="cold" />
              </span>
            }
            title="یخ که تموم بشه، شعله خاموش می‌شه"
          >
            مثلاً {perMonth} روز پشت هم نخونی، هر {perMonth} تا خرج می‌شه؛ روز بعدش هم نخونی، شعله خاموش می‌شه و از صفر
            شروع می‌کنی.
          </IceExplainerRow>
        </ol>
      </ScrollColumn>
    </StudyDrawer>
  )
}

/**
 * A frozen flame may have no ice left, when the last piece went into keeping it. The frozen box
 * therefore has two texts: with ice left it says that a round today melts the ice, and with none
 * it warns that a day without study now puts out the flame.
 */
function IceState({ freeze, onOpenFocus }: { freeze: FreezeInfo; onOpenFocus: () => void }) {
  // Only the status 'frozen' brings up the box with the focus button. The amount picks the heading
  // and the tokens: with 2 left of 3, the heading says 2 and the row shows two whole tokens and a
  // spent one.
  const { status, left, perMonth, renews } = freeze
  return (
    <section className="flex flex-col items-center rounded-vm-xl bg-raised px-4 py-5 text-center inset-ring inset-ring-line-strong">
      <span className="grid size-16 place-items-center rounded-full bg-grad-ice shadow-vm-ice">
        <IceFlameIcon size={36} tone="on-ice" />
      </span>
      <h3 className="mt-3 font-black text-[17px] text-ink">
        {left ? `این ماه ${toPersianDigits(left)} یخ داری` : 'یخ این ماه تموم شد'}
      </h3>
      <p className="mt-0.5 text-[12px] text-faint">
        {formatDayAndMonth(renews)} دوباره {toPersianDigits(perMonth)} تا می‌شه
      </p>
      <div className="mt-3.5">
        <IceTokenRow left={left} perMonth={perMonth} size={34} />
      </div>
      {status === 'frozen' && (
        <div className="mt-4 flex w-full flex-col gap-2 rounded-vm-lg bg-info-quiet p-3.5 text-start">
          <p className="flex items-center gap-1.5 font-extrabold text-[13.5px] text-info">
            <IceFlameIcon size={18} />
            الان شعله‌ت یخ زده
          </p>
          <p className="text-[12.5px] text-mut leading-relaxed">
            {left
              ? 'امروز یه دور بخونی، یخ آب می‌شه و شعله‌ت روشن می‌مونه.'
              : 'آخرین یخ این ماه هم خرج شد؛ امروز نخونی، شعله‌ت خاموش می‌شه و از صفر شروع می‌کنی.'}
          </p>
          <button
            type="button"
            onClick={onOpenFocus}
            className="press-96 mt-1 flex h-11 w-full items-center justify-center gap-2 rounded-[15px] bg-grad-ice font-extrabold text-[14px] text-white shadow-vm-ice [text-shadow:0_1px_2px_rgb(8_60_110/55%)]"
          >
            <Icon name="timer" size={16} strokeWidth={2.4} />
            <span className="label-middle">یه دور تمرکز، یخ آب بشه</span>
          </button>
        </div>
      )}
    </section>
  )
}

interface IceExplainerRowProps {
  /**
   * Given by hand and not counted from the list, so adding or moving a row means numbering the
   * others anew.
   */
  n: number
  /**
   * The rows in this sheet all use icons of the same width, 36 pixels, which lets their texts
   * start at the same edge.
   */
  icon: ReactNode
  title: string
  /**
   * Ends up inside a span, so it should be text or other inline content.
   */
  children: ReactNode
}

/**
 * The relative span is the frame that the number is placed against, a little outside the icon's
 * top corner at the end side. That span may not shrink, so a long text wraps beside the icon
 * instead of squeezing it, and min-w-0 lets the text column get narrower than its content.
 */
const IceExplainerRow = ({ n, icon, title, children }: IceExplainerRowProps) => (
  <li className="flex gap-3">
    <span className="relative h-fit shrink-0">
      {icon}
      <span className="absolute -end-1.5 -top-1.5 grid size-4 place-items-center rounded-full bg-ink font-black text-[9.5px] text-bg">
        <span className="label-middle">{toPersianDigits(n)}</span>
      </span>
    </span>
    <span className="min-w-0 flex-1">
      <span className="block font-extrabold text-[13.5px] text-ink">{title}</span>
      <span className="mt-0.5 block text-pretty text-[12px] text-mut leading-[1.8]">{children}</span>
    </span>
  </li>
)
