/*
 * Tells the student that the memory could not be read and offers a button to try again, which
 * shows as loading while isTrying holds.
 */
import { Button } from '@/ui/controls/Button'
import { Card } from '@/ui/surfaces/Card'

/**
 * The click calls onRetry without arguments, so the click event is not passed on to it.
 */
export const MemoryFailure = ({ isTrying, onRetry }: { isTrying: boolean; onRetry: () => void }) => (
  <Card className="flex flex-col items-start gap-3">
    <p className="text-[13.5px] text-mut leading-6">الان نتونستم حافظه رو بخونم. یه لحظه دیگه دوباره امتحان کن.</p>
    <Button size="sm" variant="secondary" loading={isTrying} onClick={() => onRetry()}>
      دوباره
    </Button>
  </Card>
)
