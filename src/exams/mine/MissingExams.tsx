import { RetryButton } from '@/ui/controls/RetryButton'
import { ListNote } from '@/ui/surfaces/ListNote'

/** Stands in place of exams that could neither be loaded nor read from the device. */
export const MissingExams = ({ onRetry }: { onRetry: () => Promise<unknown> }) => (
  <ListNote action={<RetryButton onRetry={onRetry} />}>آزمون‌هات الان نیومد.</ListNote>
)
