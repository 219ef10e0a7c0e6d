import type { ReactNode } from 'react'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './afterRound.module.css'

const tints = {
  brand: 'from-brand/14 inset-ring-brand/30',
  info: 'from-info/14 inset-ring-info/25',
}

interface AfterRoundCardProps {
  label: string
  tint: keyof typeof tints
  busy?: boolean
  /** Lets the card move in. Without it, the card simply stands there. */
  enter: boolean
  closeLabel: string
  onClose: () => void
  children: ReactNode
}

/** The frame of the one card that may follow a focus round. */
export function AfterRoundCard({ label, tint, busy, enter, closeLabel, onClose, children }: AfterRoundCardProps) {
  return (
    <section
      dir="rtl"
      aria-label={label}
      aria-busy={busy || undefined}
      className={mergeClassNames(
        'relative flex flex-col gap-3.5 rounded-vm-xl bg-surf bg-radial-[ellipse_120%_110%_at_100%_0%] to-transparent to-60% p-4 text-ink shadow-vm-card inset-ring',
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
        onClick={onClose}
        className="absolute end-2.5 top-2.5 text-mut after:absolute after:-inset-1.5"
      >
        <Icon name="x" size={16} strokeWidth={2.4} />
      </IconButton>
    </section>
  )
}
