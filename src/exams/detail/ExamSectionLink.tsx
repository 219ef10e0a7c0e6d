/*
 * Draws a full-width row button with a tinted icon, a title, an optional hint and a forward arrow.
 */
import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'

/**
 * The keys also form the type of the tone prop, so callers can use a new entry at once.
 */
const tones = { brand: 'bg-brand-quiet text-brand-text', ember: 'bg-ember-quiet text-ember-text' }

interface ExamSectionLinkProps {
  /**
   * Read out in place of the title and hint, so it must make sense alone.
   */
  label: string
  title: string
  hint?: string
  icon: ReactNode
  tone: keyof typeof tones
  onClick: () => void
}

export const ExamSectionLink = ({ label, title, hint, icon, tone, onClick }: ExamSectionLinkProps) => (
  <button
    type="button"
    aria-label={label}
    title={label}
    onClick={onClick}
    className="press-98 flex min-h-11 w-full items-center gap-2.5 rounded-vm-sm text-start"
  >
    <span className={mergeClassNames('grid size-9 shrink-0 place-items-center rounded-vm-sm', tones[tone])}>
      {icon}
    </span>
    <span className="min-w-0 flex-1">
      <span className="block font-extrabold text-[13px] text-ink">{title}</span>
      {hint && <span className="block text-[11px] text-faint">{hint}</span>}
    </span>
    <Icon name="fwd" size={15} className="shrink-0 text-faint" />
  </button>
)
