import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import { useAfarinBalance } from '@/economy/afarinBalance'
import { alreadyCounted, announceBalanceChange } from '@/economy/balanceChange'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Button } from '@/ui/controls/Button'
import { vibrate } from '@/ui/device/vibrate'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import { unlockErrorText } from '../../unlockErrorText'
import { missingText, unlockFigures } from '../../unlockFigures'
import { PlayingBars } from '../controls/PlayingBars'
import { TrackCover } from '../controls/TrackCover'
import { startMusicQueue } from '../store/musicStore'
import { moodStyles } from '../tracks/moodStyles'
import { useUnlockTrack } from '../tracks/trackQueries'
import type { LockedFocusTrack } from '../tracks/trackRecords'
import { cleanTrackTitle, formatTrackDuration } from '../tracks/trackTexts'
import { sampleSeconds, useTrackSample } from './useTrackSample'

interface UnlockTrackViewProps {
  track: LockedFocusTrack
  /** What a full focus round earns; 0 while it is unknown. */
  afarinPerRound: number
  onBack: () => void
}

export function UnlockTrackView({ track, afarinPerRound, onBack }: UnlockTrackViewProps) {
  const balance = useAfarinBalance()
  const { mutateAsync: unlock, isPending, error } = useUnlockTrack()
  const sample = useTrackSample(track.preview_url)
  const title = cleanTrackTitle(track.title)
  const price = track.price_afarin
  const figures = unlockFigures(price, balance, afarinPerRound)

  const back = () => {
    sample.stop()
    onBack()
  }
  const buy = async () => {
    sample.stop()
    // The view may be gone by then, because the track is no longer among the locked ones. A failure is shown below.
    const list = await unlock(track.id).catch(() => null)
    if (!list) return
    vibrate([12, 40, 18])
    announceBalanceChange({ currency: 'afarin', delta: -price, reason: title, at: alreadyCounted })
    onBack()
    startMusicQueue(list.tracks, track.id)
  }
  return (
    <section aria-label={`باز کردن ${title}`} className="mx-auto flex w-full max-w-[460px] flex-col gap-4">
      <button
        type="button"
        onClick={back}
        className="flex items-center gap-1.5 self-start rounded-vm-sm py-2 pe-2 font-extrabold text-[13px] text-mut"
      >
        <Icon name="back" size={17} />
        همهٔ آهنگ‌ها
      </button>
      <TrackHeader track={track} title={title} sampling={sample.playing} />
      {track.preview_url && (
        <Button
          block
          variant="secondary"
          icon={<Icon name={sample.playing ? 'pause' : 'play'} size={17} />}
          onClick={sample.playing ? sample.stop : sample.start}
        >
          {sample.playing ? 'توقف پیش‌نمایش' : `${toPersianDigits(sampleSeconds)} ثانیه گوش بده`}
        </Button>
      )}
      <div className="flex flex-col gap-2.5 rounded-vm-xl bg-surf p-4 shadow-vm-card">
        <div className="flex items-center justify-between font-extrabold text-[13px] text-ink">
          <span className="flex items-center gap-1.5">
            <AfarinCoin size={18} />
            آفرینت
          </span>
          <span>{`${formatPersianNumber(balance)} از ${formatPersianNumber(price)}`}</span>
        </div>
        <span className="block h-2 overflow-hidden rounded-full bg-hover">
          <span
            className="block size-full origin-right rounded-full bg-grad-gold transition-transform duration-500 ease-out motion-reduce:transition-none"
            style={{ transform: `translateX(${(1 - figures.share) * 100}%)` }}
          />
        </span>
        <p className="text-[12.5px] text-mut leading-relaxed">{missingText(figures)}</p>
      </div>
      {error && (
        <p role="alert" className="text-center font-bold text-[13px] text-danger">
          {unlockErrorText('track', error)}
        </p>
      )}
      <Button
        block
        size="lg"
        variant="gold"
        disabled={figures.missing > 0}
        loading={isPending}
        icon={figures.missing ? <Icon name="lock" size={18} /> : <AfarinCoin size={20} />}
        onClick={buy}
      >
        {figures.missing
          ? `${formatPersianNumber(figures.missing)} آفرین دیگه لازم داری`
          : `باز کن با ${formatPersianNumber(price)} آفرین`}
      </Button>
    </section>
  )
}

interface TrackHeaderProps {
  track: LockedFocusTrack
  title: string
  sampling: boolean
}

function TrackHeader({ track, title, sampling }: TrackHeaderProps) {
  const { label, color } = moodStyles[track.mood]
  const duration = track.duration_seconds > 0 && toPersianDigits(formatTrackDuration(track.duration_seconds))
  return (
    <header className="flex flex-col items-center gap-2 text-center">
      <span className="relative overflow-hidden rounded-[31px]">
        <TrackCover track={track} size={112} />
        {sampling && (
          <span className="absolute inset-0 grid place-items-center bg-black/45 text-white">
            <PlayingBars playing className="scale-150" />
          </span>
        )}
      </span>
      <h3 className="mt-1 flex max-w-full items-center gap-2 font-black text-[19px] text-ink">
        <span className="truncate">{title}</span>
        {track.is_new && <Badge tone="brand">تازه</Badge>}
      </h3>
      <p className="text-[12.5px] text-mut">
        <span className="font-bold" style={{ color }}>
          {label}
        </span>
        {[track.artist, duration].filter(Boolean).map(part => `، ${part}`)}
      </p>
      <span className="inline-flex items-center gap-1.5 rounded-full bg-gold-quiet px-3 py-1.5 font-extrabold text-[13.5px] text-gold-text">
        <AfarinCoin size={18} />
        {`${formatPersianNumber(track.price_afarin)} آفرین`}
      </span>
      <p className="text-[12px] text-faint">یه بار باز می‌کنی، همیشه مال توئه.</p>
    </header>
  )
}
