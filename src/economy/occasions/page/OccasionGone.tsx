import { Button } from '@/ui/controls/Button'
import { RetryButton } from '@/ui/controls/RetryButton'
import { Icon } from '@/ui/icons/Icon'
import { Spinner } from '@/ui/indicators/Spinner'
import { EmptyState } from '@/ui/surfaces/EmptyState'

export const OccasionLoading = () => (
  <div aria-busy className="grid min-h-full place-items-center text-brand-mark">
    <Spinner size={32} />
  </div>
)

const texts = {
  over: { title: 'این هدیه تموم شد', body: 'مناسبت بعدی یه هدیهٔ دیگه داریم؛ حواست باشه!' },
  offline: { title: 'به اینترنت وصل نیستی', body: 'وصل که شدی دوباره بیا؛ هدیه‌ت سر جاشه.' },
  failed: { title: 'هدیه الان باز نشد', body: 'سرور الان مشکل داره؛ چند دقیقهٔ دیگه دوباره امتحان کن.' },
}

interface OccasionGoneProps {
  /** Why it isn't known whether there is a gift. Without it the gift is over. */
  trouble: 'offline' | 'failed' | null
  onRetry: () => Promise<unknown>
  onBack: () => void
}

export const OccasionGone = ({ trouble, onRetry, onBack }: OccasionGoneProps) => (
  <div className="grid min-h-full place-items-center">
    <EmptyState
      visual={<Icon name="gift" size={40} className="text-faint" />}
      {...texts[trouble ?? 'over']}
      action={
        <div className="flex gap-2">
          {trouble && <RetryButton onRetry={onRetry} />}
          <Button variant="secondary" size="sm" pill onClick={onBack}>
            برگشت
          </Button>
        </div>
      }
    />
  </div>
)
