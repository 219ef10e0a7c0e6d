import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Spinner } from '@/ui/indicators/Spinner'
import { EmptyState } from '@/ui/surfaces/EmptyState'

export const OccasionLoading = () => (
  <div aria-busy className="grid min-h-full place-items-center text-brand-mark">
    <Spinner size={32} />
  </div>
)

export function OccasionGone({ onBack, offline }: { onBack: () => void; offline: boolean }) {
  return (
    <div className="grid min-h-full place-items-center">
      <EmptyState
        visual={<Icon name="gift" size={40} className="text-faint" />}
        title={offline ? 'به اینترنت وصل نیستی' : 'این هدیه تموم شد'}
        body={offline ? 'وصل که شدی دوباره بیا؛ هدیه‌ت سر جاشه.' : 'مناسبت بعدی یه هدیهٔ دیگه داریم؛ حواست باشه!'}
        action={
          <Button variant="secondary" onClick={onBack}>
            برگشت
          </Button>
        }
      />
    </div>
  )
}
