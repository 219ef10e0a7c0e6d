import { offlineText } from '@/core/api/apiError'
import { RetryButton } from '../controls/RetryButton'
import { useOnline } from '../env/signals'
import { Icon } from '../icons/Icon'
import { EmptyState } from './EmptyState'

interface NotArrivedProps {
  /** Says what is missing. */
  title: string
  onRetry: () => Promise<unknown>
}

/** Stands in place of a list that could not be loaded. */
export function NotArrived({ title, onRetry }: NotArrivedProps) {
  const isOnline = useOnline()
  return (
    <div role="status">
      <EmptyState
        visual={<Icon name="cloudoff" size={36} className="text-faint" />}
        title={title}
        body={isOnline ? 'یه مشکلی پیش اومد؛ دوباره امتحان کن.' : offlineText}
        action={<RetryButton onRetry={onRetry} />}
      />
    </div>
  )
}
