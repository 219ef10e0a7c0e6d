import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { noteMove, takingRow } from '@/ui/activity/strayTaps'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './afterRound.module.css'
import { useStepFocus } from './useStepFocus'

const tints = {
  brand: 'from-brand/14 inset-ring-brand/30',
  info: 'from-info/14 inset-ring-info/25',
}

interface AfterRoundCardProps {
  label: string
  tint: keyof typeof tints
  /** Changes with what the card shows, and is null while that is being loaded. */
  step?: string | null
  busy?: boolean
  /** Lets the card move in. Without it, the card simply stands there. */
  enter: boolean
  closeLabel: string
  onClose: () => void
  children: ReactNode
}

/** The frame of the one card that may follow a focus round. */
export function AfterRoundCard(props: AfterRoundCardProps) {
  const { label, tint, step = null, busy, enter, closeLabel, onClose, children } = props
  const card = useStepFocus<HTMLElement>(step)
  const shown = useRef(step)
  useLayoutEffect(() => {
    // What has come may be lower than what it replaces, and what stands below the card has moved up under her finger.
    if (shown.current !== null && shown.current !== step) noteMove('final')
    shown.current = step
  }, [step])
  return (
    <section
      ref={card}
      tabIndex={-1}
      dir="rtl"
      aria-label={label}
      aria-busy={busy || undefined}
      className={mergeClassNames(
        'relative flex scroll-mt-[calc(var(--study-safe-area-top)+8px)] flex-col gap-3.5 rounded-vm-xl bg-surf bg-radial-[ellipse_120%_110%_at_100%_0%] to-transparent to-60% p-4 text-ink shadow-vm-card outline-none inset-ring',
        tints[tint],
        enter && css.enter,
      )}
    >
      {children}
      <IconButton
        label={closeLabel}
        size={32}
        round
        tone="plain"
        data-final
        onClick={takingRow(onClose, 'final')}
        className="absolute end-2.5 top-2.5 text-mut after:absolute after:-inset-1.5"
      >
        <Icon name="x" size={16} strokeWidth={2.4} />
      </IconButton>
    </section>
  )
}
