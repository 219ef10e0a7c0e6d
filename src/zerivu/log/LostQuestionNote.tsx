import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { maybeChargedNote } from '../answer/AnswerBody'

interface LostQuestionNoteProps {
  disabled: boolean
  onRetry: () => void
}

/** Stands under an earlier question whose whole answer never came. */
export const LostQuestionNote = ({ disabled, onRetry }: LostQuestionNoteProps) => (
  <div className="mt-3 grid justify-items-start gap-2">
    <Button
      variant="secondary"
      size="sm"
      pill
      isFinal
      icon={<Icon name="refresh" size={15} />}
      disabled={disabled}
      onClick={onRetry}
    >
      تلاش دوباره
    </Button>
    <p className="text-[12px] text-faint">{maybeChargedNote}</p>
  </div>
)
