import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import { useWalletSummary } from '@/economy/walletSummary'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import { type OfficialBuyResult, type OfficialPodcast, officialPriceOf } from '../data/officialRecords'
import { formatOfficialDuration, formatOfficialSize } from '../data/podcastTexts'
import { PodcastPlayer } from '../player/PodcastPlayer'
import { ClipPreview } from './ClipPreview'
import { OfficialArt } from './OfficialArt'
import { shortfallOf } from './shortfall'
import { useBuyOfficialPodcast } from './useBuyOfficialPodcast'
import { useClipPreview } from './useClipPreview'

interface OfficialPodcastDetailProps {
  podcast: OfficialPodcast
  onBack: () => void
  /** Shows where to get velmor. */
  onGetVelmor: () => void
  /** Fetches a fresh link of the sound. */
  onExpired: () => Promise<string | null>
}

/** An official podcast: what it is about, a piece of it, and the way to get it. Once it is the student's, it plays here. */
export function OfficialPodcastDetail({ podcast, onBack, onGetVelmor, onExpired }: OfficialPodcastDetailProps) {
  const { id, title, description, grade_label, duration_seconds, bytes, url, preview_url, is_new } = podcast
  const { mutate: buy, isPending, data: reply } = useBuyOfficialPodcast(id)
  const price = officialPriceOf(podcast)
  const isPlayable = price.kind !== 'price' && url !== null
  const preview = useClipPreview(isPlayable ? null : preview_url)
  const facts = [grade_label, formatOfficialDuration(duration_seconds), formatOfficialSize(bytes)]

  return (
    <section aria-label={title} className="mx-auto flex w-full max-w-[460px] flex-col gap-4">
      <button
        type="button"
        onClick={onBack}
        className="flex items-center gap-1.5 self-start rounded-vm-sm py-2 pe-2 font-extrabold text-[13px] text-mut"
      >
        <Icon name="back" size={17} />
        همهٔ پادکست‌ها
      </button>
      <header className="flex items-center gap-4">
        <OfficialArt podcast={podcast} size={116} locked={price.kind === 'price'} showNew={false} />
        <div className="min-w-0 flex-1">
          <p className="font-extrabold text-[11.5px] text-violet">پادکست ولمور</p>
          <h3 className="mt-1 font-black text-[18px] text-ink leading-snug">{title}</h3>
          <p className="mt-2 flex flex-wrap gap-1.5">
            {is_new && <Badge tone="violet">تازه</Badge>}
            {facts.filter(Boolean).map(fact => (
              <Badge key={fact}>{fact}</Badge>
            ))}
          </p>
        </div>
      </header>
      {description && (
        <p className="whitespace-pre-line text-pretty text-[13px] text-mut leading-[1.9]">{description}</p>
      )}
      {reply?.status === 'unlocked' && (
        <p role="status" className="flex items-center gap-1.5 font-extrabold text-[13px] text-violet">
          <Icon name="check" size={16} strokeWidth={2.6} />
          مال تو شد، برای همیشه؛ روی همهٔ دستگاه‌هات.
        </p>
      )}
      {isPlayable ? (
        <div className="rounded-vm-xl bg-surf p-4 shadow-vm-card">
          <PodcastPlayer
            podcast={{
              id: `official:${id}`,
              title,
              topic: title,
              audio_url: url,
              duration_ms: duration_seconds * 1000 || null,
              waveform: [],
            }}
            speaking={null}
            onExpired={onExpired}
            artist="پادکست ولمور"
          />
        </div>
      ) : price.kind === 'owned' ? (
        <p className="text-[12.5px] text-mut leading-relaxed">
          صدای این پادکست الان در دسترس نیست؛ کمی بعد دوباره سر بزن.
        </p>
      ) : (
        <>
          {preview_url && <ClipPreview {...preview} />}
          {reply?.status === 'velmor_out' && (
            <Shortfall reply={reply} price={podcast.price_velmor} onGetVelmor={onGetVelmor} />
          )}
          <Button
            block
            size="lg"
            loading={isPending}
            icon={price.kind === 'price' ? <VelmorIcon mono size={20} /> : <Icon name="download" size={19} />}
            onClick={() => {
              preview.stop()
              buy()
            }}
          >
            {price.kind === 'price' ? `بگیرش با ${formatPersianNumber(price.amount)} ولمور` : 'بگیرش، رایگانه'}
          </Button>
          <p className="text-center text-[11.5px] text-faint">یک بار می‌گیری و همیشه مال توست؛ روی همهٔ دستگاه‌هات.</p>
        </>
      )}
    </section>
  )
}

interface ShortfallProps {
  reply: OfficialBuyResult
  price: number
  onGetVelmor: () => void
}

function Shortfall({ reply, price, onGetVelmor }: ShortfallProps) {
  const summary = useWalletSummary()
  const { needed, available, missing } = shortfallOf(reply, price, summary.available)
  return (
    <div role="alert" className="flex items-center gap-3 rounded-vm-lg bg-ember-quiet p-3">
      <div className="min-w-0 flex-1">
        <p className="font-extrabold text-[13.5px] text-ember-text">ولمور کمه</p>
        <p className="text-[12px] text-mut leading-relaxed">
          {missing > 0
            ? `${formatPersianNumber(missing)} ولمور دیگه لازم داری؛ الان ${formatPersianNumber(available)} داری.`
            : `این پادکست ${toPersianDigits(needed)} ولمور می‌خواد و الان کافی نیست.`}
        </p>
      </div>
      <Button variant="ember" size="sm" onClick={onGetVelmor}>
        گرفتن ولمور
      </Button>
    </div>
  )
}
