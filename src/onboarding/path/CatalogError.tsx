import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'

export const catalogErrorTexts = {
  title: 'فهرست تحصیلی نرسید',
  description: 'اتصالت را بررسی کن و دوباره امتحان کن.',
}

export const RetryButton = ({ onPress }: { onPress: () => void }) => (
  <Button variant="secondary" size="lg" icon={<Icon name="refresh" size={19} />} onClick={onPress}>
    دوباره امتحان کن
  </Button>
)
