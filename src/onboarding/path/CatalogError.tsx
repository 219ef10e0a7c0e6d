/*
 * Holds the texts and the retry button shown when the education catalog could not be loaded.
 */
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'

/**
 * Spread into OnboardingFrame as props, so the keys must keep the names title and description.
 */
export const catalogErrorTexts = {
  title: 'فهرست تحصیلی نرسید',
  description: 'اتصالت را بررسی کن و دوباره امتحان کن.',
}

/** `busy` while an earlier try still runs. */
export const RetryButton = ({ onPress, busy }: { onPress: () => void; busy?: boolean }) => (
  <Button variant="secondary" size="lg" icon={<Icon name="refresh" size={19} />} loading={busy} onClick={onPress}>
    دوباره امتحان کن
  </Button>
)
