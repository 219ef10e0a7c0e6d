import { clamp } from '@/core/clamp'
import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { endVideoTrial, openBackdropSheet, videoTrialMs } from '../videos/backdropSheetState'
import type { FocusVideo } from '../videos/videoRecords'
import css from './trialPill.module.css'

interface TrialPillViewProps {
  video: FocusVideo
  until: number
  now: number
  className?: string
}

const trialSeconds = videoTrialMs / 1000

export function TrialPillView({ video: { id, title, price_afarin }, until, now, className }: TrialPillViewProps) {
  const seconds = clamp(Math.ceil((until - now) / 1000), 0, trialSeconds)
  const openDetails = () => openBackdropSheet({ asking: id })
  return (
    <div
      role="status"
      className={mergeClassNames(
        'relative flex h-11 max-w-[calc(100vw-32px)] items-center overflow-hidden rounded-full text-[#f4f3ee]',
        className,
      )}
    >
      <TrialGlow key={until} until={until} />
      <button
        type="button"
        aria-label={`${title}، پیش‌نمایش؛ ${toPersianDigits(seconds)} ثانیه مونده`}
        onClick={openDetails}
        className="relative flex h-full min-w-0 items-center gap-2 ps-4 pe-3 font-extrabold text-[13px]"
      >
        <Icon name="eye" size={17} className="shrink-0 text-[#ffc24d]" />
        <span className="label-middle truncate">{title}</span>
        <span className="label-middle flex shrink-0 items-center gap-1 text-[#c9d0d6] text-[12px]">
          <span className="relative grid w-4.5 overflow-hidden text-center">
            <span key={seconds} className={css.in}>
              {toPersianDigits(seconds)}
            </span>
            {seconds < trialSeconds && (
              <span key={`after ${seconds}`} aria-hidden="true" className={css.out}>
                {toPersianDigits(seconds + 1)}
              </span>
            )}
          </span>
          ثانیه
        </span>
      </button>
      <span className="relative h-5 w-px shrink-0 bg-white/14" />
      <button
        type="button"
        aria-label={`باز کردن ${title} با ${formatPersianNumber(price_afarin)} آفرین`}
        onClick={openDetails}
        className="relative flex h-full shrink-0 items-center gap-1.5 px-3 font-black text-[#ffc24d] text-[13px]"
      >
        <AfarinCoin size={17} />
        <span className="label-middle">{formatPersianNumber(price_afarin)}</span>
      </button>
      <button
        type="button"
        aria-label="پایان پیش‌نمایش"
        onClick={endVideoTrial}
        className="relative grid h-full w-10 shrink-0 place-items-center pe-1.5 text-[#a7b2bd]"
      >
        <Icon name="x" size={15} strokeWidth={2.6} />
      </button>
    </div>
  )
}

/** Slides out of the pill as the time runs out. */
function TrialGlow({ until }: { until: number }) {
  const usedMs = clamp(videoTrialMs - (until - Date.now()), 0, videoTrialMs)
  return (
    <span className={css.glow} style={{ animationDuration: `${videoTrialMs}ms`, animationDelay: `${-usedMs}ms` }} />
  )
}
