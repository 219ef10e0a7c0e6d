import { useAskAgain } from '@/ui/activity/useAskAgain'
import { NotArrived } from '@/ui/surfaces/NotArrived'
import { useMissingBooks } from './data/missingBooks'

/** Stands in place of books that could not be loaded. */
export function MissingBooks() {
  const { retry } = useMissingBooks()
  useAskAgain(retry)
  return <NotArrived title="فهرست کتاب‌ها نرسید" onRetry={retry} />
}
