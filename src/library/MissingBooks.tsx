import { NotArrived } from '@/ui/surfaces/NotArrived'
import { useMissingBooks } from './data/missingBooks'

/** Stands in place of books that could not be loaded. */
export const MissingBooks = () => <NotArrived title="فهرست کتاب‌ها نرسید" onRetry={useMissingBooks().retry} />
