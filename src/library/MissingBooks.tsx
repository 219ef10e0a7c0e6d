import { offlineText } from '@/core/api/apiError'
import { RetryButton } from '@/ui/controls/RetryButton'
import { useOnline } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { useMissingBooks } from './data/missingBooks'

/** Stands in place of books that could not be loaded. */
export function MissingBooks() {
  const { retry } = useMissingBooks()
  const isOnline = useOnline()
  return (
    <div role="status">
      <EmptyState
        visual={<Icon name="cloudoff" size={36} className="text-faint" />}
        title="فهرست کتاب‌ها نرسید"
        body={isOnline ? 'یه مشکلی پیش اومد؛ دوباره امتحان کن.' : offlineText}
        action={<RetryButton onRetry={retry} />}
      />
    </div>
  )
}
