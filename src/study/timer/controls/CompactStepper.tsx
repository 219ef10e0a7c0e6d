import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'

interface CompactStepperProps {
  value: string
  hint?: string
  onDec: () => void
  onInc: () => void
  decLabel?: string
  incLabel?: string
}

/** Its limits are the caller's. */
export function CompactStepper({
  value,
  hint,
  onDec,
  onInc,
  decLabel = 'کمتر',
  incLabel = 'بیشتر',
}: CompactStepperProps) {
  return (
    <div className="flex items-center justify-center gap-5">
      <IconButton label={decLabel} size={44} onClick={onDec}>
        <Icon name="minus" />
      </IconButton>
      <div aria-live="polite" className="min-w-36 text-center">
        <div className="font-black text-[26px] text-ink leading-tight">{value}</div>
        {hint && <div className="text-[12px] text-faint">{hint}</div>}
      </div>
      <IconButton label={incLabel} size={44} tone="brand" onClick={onInc}>
        <Icon name="plus" />
      </IconButton>
    </div>
  )
}
