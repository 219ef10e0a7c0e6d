import { useStrayTap } from '@/ui/activity/strayTaps'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface QuizFooterProps {
  /** What the main button does: sends the draft, or moves on. */
  step: 'send' | 'next' | 'report'
  disabled: boolean
  busy: boolean
  /** What sending the answer costs, as the student reads it. Null if it costs nothing. */
  price: string | null
  onStep: (element: HTMLElement) => void
  onExplain: () => void
}

const labels = { send: 'ثبت جواب', next: 'سؤال بعدی', report: 'کارنامه' }

export function QuizFooter({ step, disabled, busy, price, onStep, onExplain }: QuizFooterProps) {
  // A second tap would send the next question's rows in the order in which they came, or skip the verdict.
  const isStrayTap = useStrayTap(step)
  const isPaid = step === 'send' && price !== null
  return (
    <footer className="flex items-center gap-2">
      <Button
        variant="secondary"
        icon={<Icon name="chat" size={16} />}
        // The tutor charges for it.
        isFinal
        onClick={onExplain}
        className="px-3.5 text-[13px]"
      >
        توضیح بیشتر
      </Button>
      <Button
        disabled={disabled}
        loading={busy}
        isFinal={step === 'send'}
        trailing={step !== 'send' && <Icon name="fwd" size={17} strokeWidth={2.6} />}
        // A text field keeps its focus, so that its keyboard stays while the answer is on its way.
        onPointerDown={event => step === 'send' && event.preventDefault()}
        onClick={event => isStrayTap(event) || onStep(event.currentTarget)}
        className={mergeClassNames('min-w-0 flex-1 shrink px-3', isPaid && 'text-[13px]')}
      >
        {isPaid ? `${labels.send}، ${price}` : labels[step]}
      </Button>
    </footer>
  )
}
