import { useState } from 'react'
import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import { useAfarinBalance } from '@/economy/afarinBalance'
import { alreadyCounted, announceBalanceChange } from '@/economy/balanceChange'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Button } from '@/ui/controls/Button'
import { FieldError } from '@/ui/controls/FieldError'
import { vibrate } from '@/ui/device/vibrate'
import { Icon } from '@/ui/icons/Icon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { unlockErrorText } from '../../unlockErrorText'
import { missingText, unlockFigures } from '../../unlockFigures'
import {
  activeTrialVideoId,
  endVideoTrial,
  startVideoTrial,
  useBackdropSheetState,
  videoTrialMs,
} from '../videos/backdropSheetState'
import { chooseFocusVideo } from '../videos/videoChoice'
import { useFocusVideos, useUnlockFocusVideo } from '../videos/videoQueries'
import type { FocusVideo } from '../videos/videoRecords'
import { VideoPoster } from './BackdropVideoTile'
import { BackdropPriceChip } from './tileParts'

interface BackdropVideoDetailProps {
  /** A locked video. */
  video: FocusVideo
  onClose: () => void
}

export function BackdropVideoDetail({ video, onClose }: BackdropVideoDetailProps) {
  const { id, title, price_afarin: price, duration_seconds, preview_url } = video
  const trial = useBackdropSheetState(sheet => sheet.trial)
  const unlock = useUnlockFocusVideo()
  const [errorText, setErrorText] = useState('')
  const balance = useAfarinBalance()
  const perRound = useFocusVideos().data?.afarin_per_round ?? 0
  const figures = unlockFigures(price, balance, perRound)
  const { missing } = figures
  const seconds = Math.round(duration_seconds)

  async function buy() {
    setErrorText('')
    try {
      await unlock.mutateAsync(id)
    } catch (error) {
      setErrorText(unlockErrorText('video', error))
      return
    }
    vibrate([12, 40, 18])
    announceBalanceChange({ currency: 'afarin', delta: -price, reason: title, at: alreadyCounted })
    endVideoTrial()
    chooseFocusVideo(id)
    onClose()
  }

  function watchFullScreen() {
    startVideoTrial(id)
    onClose()
  }

  return (
    <section aria-label={`باز کردن ${title}`} className="flex flex-col gap-4">
      <button
        type="button"
        onClick={endVideoTrial}
        className="-ms-1 flex h-9 items-center gap-1.5 self-start rounded-vm-sm px-1 font-extrabold text-[13px] text-mut"
      >
        <Icon name="back" size={17} />
        <span className="label-middle">همهٔ پس‌زمینه‌ها</span>
      </button>
      <div className="flex items-center gap-4">
        <div className="dark relative aspect-9/16 w-[118px] shrink-0 overflow-hidden rounded-vm-lg bg-stage">
          <VideoPoster video={video} />
          <span className="absolute inset-0 rounded-[inherit] inset-ring-2 inset-ring-gold" />
          {activeTrialVideoId(trial) === id && preview_url && (
            <span className="absolute inset-x-2 bottom-2 flex h-6 items-center justify-center gap-1 rounded-full bg-[#0b0f14]/75 font-extrabold text-[10.5px] text-gold">
              <Icon name="eye" size={12} />
              <span className="label-middle">پیش‌نمایش</span>
            </span>
          )}
        </div>
        <div className="flex min-w-0 flex-col items-start gap-1.5">
          <h3 className="font-black text-[18px] text-ink leading-snug">{title}</h3>
          <p className="text-[12.5px] text-mut leading-relaxed">
            {`ویدیوی بی‌صدا${seconds > 0 ? `، ${toPersianDigits(seconds)} ثانیه، تکرار بی‌پایان` : ''}`}
          </p>
          <BackdropPriceChip price={price} className="h-8 rounded-full bg-gold-quiet px-3 text-[13px]" />
          <p className="text-[11.5px] text-faint">یه بار می‌خری، همیشه مال توئه.</p>
        </div>
      </div>
      <div className="flex flex-col gap-2.5 rounded-vm-lg bg-field p-3.5">
        <p className="flex items-center gap-1.5 text-[13px] text-mut">
          <AfarinCoin size={17} />
          <span className="flex-1">آفرینت</span>
          <strong className="font-black text-ink">{formatPersianNumber(balance)}</strong>
          {`از ${formatPersianNumber(price)}`}
        </p>
        <ProgressBar value={figures.share} height={8} color="var(--vm-grad-gold)" />
        <p className="text-[12px] text-mut leading-relaxed">{missingText(figures)}</p>
      </div>
      <FieldError>{errorText}</FieldError>
      <div className="flex flex-col gap-2.5">
        <Button
          variant="gold"
          size="lg"
          block
          disabled={missing > 0}
          loading={unlock.isPending}
          icon={missing > 0 ? <Icon name="lock" size={19} /> : <AfarinCoin size={20} />}
          onClick={buy}
        >
          {missing > 0
            ? `${formatPersianNumber(missing)} آفرین دیگه لازم داری`
            : `باز کن با ${formatPersianNumber(price)} آفرین`}
        </Button>
        <Button
          variant="secondary"
          size="lg"
          block
          disabled={unlock.isPending}
          icon={<Icon name="play" size={18} />}
          onClick={watchFullScreen}
        >
          {`تمام‌صفحه ببین (${toPersianDigits(videoTrialMs / 1000)} ثانیه)`}
        </Button>
      </div>
    </section>
  )
}
