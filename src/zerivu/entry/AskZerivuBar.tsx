import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'

interface AskZerivuBarProps {
  label: string
  onClick: () => void
  /** The content that is shown in place of the composer's text. */
  children: ReactNode
}

/** A button that looks like the tutor's composer and leads to it. */
export function AskZerivuBar({ label, onClick, children }: AskZerivuBarProps) {
  return (
    <button
      type="button"
      aria-label={label}
      onClick={onClick}
      className="press-98 flex h-13 w-full items-center gap-2 rounded-full bg-sunk ps-4.5 pe-1.5 text-start inset-ring inset-ring-brand-mark/25"
    >
      {children}
      <span className="relative ms-auto grid size-10 shrink-0 place-items-center overflow-clip rounded-full bg-grad-brand text-on-brand">
        <span className="vm-cta-sheen" />
        <Icon name="sendup" size={19} strokeWidth={2.4} />
      </span>
    </button>
  )
}
