/*
 * Shows how the opening of a book stands while there is no page. `LoadOverlay` fills the reader
 * and holds the way back, and the loading and failed states each put a `StatusCard` with their own
 * texts inside it.
 */
import type { ReactNode } from 'react'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'

/**
 * The class names are written out whole, because Tailwind finds them by scanning the source and
 * would miss names put together from `tone`.
 */
const tones = {
  brand: 'bg-brand-quiet text-brand-text',
  danger: 'bg-danger-quiet text-danger',
  gold: 'bg-gold-quiet text-gold-text',
}

interface StatusCardProps {
  icon: ReactNode
  tone: keyof typeof tones
  title: string
  description: ReactNode
  action?: ReactNode
}

export function StatusCard({ icon, tone, title, description, action }: StatusCardProps) {
  // The status role is a polite live region, so a changed text is read out without moving the
  // focus.
  return (
    <div
      role="status"
      className="flex w-full max-w-90 flex-col items-center rounded-vm-xl bg-surf px-6 py-7 text-center shadow-vm-card"
    >
      <span className={`grid size-13 place-items-center rounded-vm-lg ${tones[tone]}`}>{icon}</span>
      <strong className="mt-4 font-black text-[16px] text-ink">{title}</strong>
      <p className="mt-1.5 text-pretty text-[13px] text-mut leading-[1.9]">{description}</p>
      {action && <div className="mt-5">{action}</div>}
    </div>
  )
}

/** Covers the reader while there is no page to show. */
export function LoadOverlay({ onBack, children }: { onBack: () => void; children: ReactNode }) {
  return (
    <div dir="rtl" className="absolute inset-0 grid place-items-center bg-bg p-6">
      <IconButton
        label="بازگشت به صفحهٔ کتاب"
        onClick={onBack}
        className="absolute start-3 top-[calc(var(--study-safe-area-top)+10px)]"
      >
        <Icon name="back" />
      </IconButton>
      {children}
    </div>
  )
}
