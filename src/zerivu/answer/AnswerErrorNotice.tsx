import { Button } from '@/ui/controls/Button'
import { useReducedMotion } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { m } from '@/ui/motion/m'

interface AnswerErrorNoticeProps {
  message: string
  /** Says what became of the price. */
  note?: string
  onRetry?: () => void
}

const shake = { opacity: 1, x: [0, -8, 7, -5, 3, 0], transition: { duration: 0.45 } }

/** Stands in place of an answer, or under the part of it that came. */
export function AnswerErrorNotice({ message, note = 'ولموری کم نشد.', onRetry }: AnswerErrorNoticeProps) {
  const isStill = useReducedMotion()
  return (
    <m.div
      role="alert"
      initial={{ opacity: 0 }}
      animate={isStill ? { opacity: 1 } : shake}
      className="grid justify-items-start gap-2.5 rounded-vm-lg bg-danger-quiet px-4 py-3.5"
    >
      <p className="flex items-start gap-2 font-bold text-[14px] text-danger leading-6">
        <Icon name="x" size={17} strokeWidth={2.6} className="mt-0.75 shrink-0" />
        {message}
      </p>
      {onRetry && (
        <Button isFinal variant="secondary" size="sm" pill icon={<Icon name="refresh" size={15} />} onClick={onRetry}>
          تلاش دوباره
        </Button>
      )}
      <p className="text-[12px] text-faint">{note}</p>
    </m.div>
  )
}
