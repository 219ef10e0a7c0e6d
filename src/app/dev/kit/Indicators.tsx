/*
 * Shows progress, counting and loading indicators, most of them driven by one shared fraction. A
 * press on the step button moves through steps, and the bars, the rings, the last completion mark
 * and the counters follow together. Covers are built as SVG data URLs from a number; encoding
 * matters there, because a bare # in the source would start a URL fragment and cut the picture
 * off.
 */
import { useState } from 'react'
import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { CompletionMark } from '@/ui/indicators/CompletionMark'
import { CountUp } from '@/ui/indicators/CountUp'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { ProgressRing } from '@/ui/indicators/ProgressRing'
import { ShimmerImage } from '@/ui/indicators/ShimmerImage'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { Sample } from './Sample'

/**
 * Fractions from 0 to 1, with both ends included so that the empty and the full look are shown as
 * well.
 */
const steps = [0, 0.12, 0.5, 0.86, 1]

/** A cover drawn on the spot, so that each press shows a picture that was never decoded before. */
const cover = (number: number) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="128"><defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="hsl(${number * 67} 50% 45%)"/><stop offset="1" stop-color="hsl(${number * 67} 60% 22%)"/></linearGradient></defs><rect width="96" height="128" fill="url(#g)"/><circle cx="48" cy="56" r="22" fill="#ffffff33"/></svg>`,
  )}`

export function Indicators() {
  // Starts at index 2, so the page opens half full, at 0.5.
  const [step, setStep] = useState(2)
  // Starts at 1 because cover(0) is the fixed second picture. The number sets the hue in steps of
  // 67 degrees: 1 gives 67, 2 gives 134.
  const [picture, setPicture] = useState(1)
  // The step keeps growing and the remainder wraps it: after 1 comes step 5, and 5 % 5 is index 0,
  // so the value falls back to 0 and the indicators also show a drop.
  const value = steps[step % steps.length]!
  // Rounding keeps the shown numbers whole: at 0.12 the counters get 1498 (from 1497.6) and 11
  // (from 10.8). The cover images are keyed by index, so the next cover reaches the same mounted
  // ShimmerImage as a new src instead of mounting another. The third path names no real picture,
  // to show the failed state.
  return (
    <>
      <Sample name="value">
        <Button size="sm" variant="secondary" onClick={() => setStep(step + 1)}>
          یک گام جلوتر
        </Button>
        <span className="text-[13px] text-mut">{toPersianDigits(Math.round(value * 100))}٪ از فصل خوانده شد</span>
      </Sample>
      <Sample name="ProgressBar" className="grid">
        <ProgressBar value={value} label="پیشرفت فصل" />
        <ProgressBar value={value} height={12} color="var(--vm-grad-gold)" track="var(--vm-sunk)" label="پیشرفت هفته" />
      </Sample>
      <Sample name="ProgressRing">
        <ProgressRing value={value} />
        <ProgressRing value={value} size={72} stroke={7} color="var(--vm-ember)">
          <span className="font-black text-[15px]">{toPersianDigits(Math.round(value * 100))}</span>
        </ProgressRing>
        <ProgressRing value={value} size={56} color="var(--vm-gold)">
          <Icon name="flame" size={20} className="text-gold-text" />
        </ProgressRing>
      </Sample>
      <Sample name="CompletionMark">
        <CompletionMark progress={0} />
        <CompletionMark progress={0.4} />
        <CompletionMark progress={1} />
        <CompletionMark progress={value} size={36} />
      </Sample>
      <Sample name="CountUp">
        <CountUp value={Math.round(value * 12_480)} format={formatPersianNumber} className="font-black text-[28px]" />
        <CountUp value={Math.round(value * 90)} prefix="+" className="font-black text-[20px] text-gold-text" />
      </Sample>
      <Sample name="Skeleton" className="flex-nowrap">
        <Skeleton className="size-14 shrink-0" rounded="full" />
        <span className="grid flex-1 gap-2">
          <Skeleton className="h-4 w-2/5" rounded="sm" />
          <Skeleton className="h-3 w-4/5" rounded="sm" />
        </span>
        <Skeleton className="h-20 w-15 shrink-0" />
      </Sample>
      <Sample name="ShimmerImage new, decoded before, broken">
        {[cover(picture), cover(0), '/no-such-cover.webp'].map((src, index) => (
          <span key={index} className="relative block h-24 w-18 overflow-hidden rounded-vm-sm">
            <ShimmerImage src={src} alt="جلد کتاب" className="size-full object-cover" />
          </span>
        ))}
        <Button size="sm" variant="secondary" onClick={() => setPicture(picture + 1)}>
          جلد بعدی
        </Button>
      </Sample>
    </>
  )
}
