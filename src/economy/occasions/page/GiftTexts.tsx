import type { ReactNode } from 'react'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Icon } from '@/ui/icons/Icon'
import { ValidUntilBadge } from '../../widgets/ValidUntilBadge'
import { amountRangeText, countdownText, subtitleOf } from '../occasionTexts'
import type { OccasionInfo } from '../occasionTimes'
import { OccasionGiftAmount } from './OccasionGiftAmount'

interface ClosedGiftTextProps {
  occasion: OccasionInfo
  locked: boolean
  now: number
  /** How long the gift stays valid, or null if it never expires. */
  keeps: string | null
}

export function ClosedGiftText({ occasion, locked, now, keeps }: ClosedGiftTextProps) {
  return (
    <>
      <h1 className="text-balance font-black text-[24px] text-ink">{occasion.title}</h1>
      <p className="mt-1 max-w-82.5 text-pretty text-[13.5px] text-mut leading-7">{subtitleOf(occasion)}</p>
      <div className="mt-4 flex max-w-90 flex-wrap justify-center gap-2">
        <OccasionChip icon={<SparkIcon size={15} />} tone="brand">
          {amountRangeText(occasion)}
        </OccasionChip>
        <OccasionChip icon={<Icon name="gift" size={15} />}>هر نفر یک بار</OccasionChip>
        {keeps && (
          <OccasionChip icon={<Icon name="cal" size={15} />} tone="brand">
            اعتبار هدیه {keeps}
          </OccasionChip>
        )}
        <OccasionChip icon={<Icon name="clock" size={15} />} tone="ember">
          {countdownText(occasion, now, locked)}
        </OccasionChip>
      </div>
    </>
  )
}

const iconColors = { brand: 'text-brand-text', ember: 'text-ember' }

interface OccasionChipProps {
  icon: ReactNode
  tone?: keyof typeof iconColors
  children: ReactNode
}

function OccasionChip({ icon, tone, children }: OccasionChipProps) {
  return (
    <span className="inset-ring inset-ring-line flex h-8 items-center gap-1.5 rounded-full bg-raised px-3 font-extrabold text-[12px] text-ink">
      <span className={tone ? iconColors[tone] : 'text-mut'}>{icon}</span>
      <span className="label-middle">{children}</span>
    </span>
  )
}

const holderTexts = {
  student: { caption: 'رفت تو کپسول ولمور', line: 'باهاش از dazo بپرس، آزمونک و پادکست بساز.' },
  returning: { caption: 'تو کپسول ولموره', line: 'اینو قبلاً گرفتی؛ هر نفر یک بار.' },
  guest: { caption: 'مال توئه، منتظرته', line: 'فقط یه قدم مونده: وارد شو یا ثبت‌نام کن تا بره تو کپسول ولمور.' },
}

interface OpenedGiftTextProps {
  title: string
  amount: number
  counted: boolean
  /** A `student` has received the gift just now, a `returning` one earlier. */
  holder: keyof typeof holderTexts
  /** The day until which a gift that is received now stays valid. */
  until: string | null
}

export function OpenedGiftText({ title, amount, counted, holder, until }: OpenedGiftTextProps) {
  const { caption, line } = holderTexts[holder]
  return (
    <>
      <h1 className="font-bold text-[12.5px] text-faint">{title}</h1>
      <OccasionGiftAmount amount={amount} counted={counted} caption={caption} />
      <p className="mt-2 max-w-82.5 text-balance text-[13.5px] text-mut leading-7">{line}</p>
      {holder === 'student' && until && <ValidUntilBadge until={until} className="mt-3" />}
    </>
  )
}
