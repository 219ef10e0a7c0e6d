import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'

interface QuizFooterProps {
  /** What the main button does: sends the draft, or moves on. */
  step: 'send' | 'next' | 'report'
  disabled: boolean
  busy: boolean
  onStep: (element: HTMLElement) => void
  onExplain: () => void
}

const labels = { send: 'ثبت جواب', next: 'سؤال بعدی', report: 'کارنامه' }

export function QuizFooter({ step, disabled, busy, onStep, onExplain }: QuizFooterProps) {
  return (
    <footer className="flex items-center gap-2">
      <Button
        variant="secondary"
        icon={<Icon name="chat" size={16} />}
        onClick={onExplain}
        className="px-3.5 text-[13px]"
      >
        توضیح بیشتر
      </Button>
      <Button
        disabled={disabled}
        loading={busy}
        trailing={step !== 'send' && <Icon name="fwd" size={17} strokeWidth={2.6} />}
        // A text field keeps its focus, so that its keyboard stays while the answer is on its way.
        onPointerDown={event => step === 'send' && event.preventDefault()}
        onClick={event => onStep(event.currentTarget)}
        className="min-w-0 flex-1 shrink px-3"
      >
        {labels[step]}
      </Button>
    </footer>
  )
}
