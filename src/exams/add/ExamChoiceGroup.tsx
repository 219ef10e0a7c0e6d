/*
 * Lays out a labelled question with a wrapping row of options, and the pill-shaped button for one
 * option; the caller decides which is on.
 */
import type { ReactNode } from 'react'

interface ExamChoiceGroupProps {
  label: string
  /**
   * `false` is allowed so that callers can write `condition && text`; no paragraph is rendered
   * then.
   */
  hint?: string | false
  children: ReactNode
}

export const ExamChoiceGroup = ({ label, hint, children }: ExamChoiceGroupProps) => (
  <section aria-label={label} className="flex flex-col gap-2.5">
    <h3 className="font-extrabold text-[13.5px] text-ink">{label}</h3>
    <div className="flex flex-wrap gap-1.5">{children}</div>
    {hint && <p className="text-[11.5px] text-faint">{hint}</p>}
  </section>
)

interface ExamChoiceChipProps {
  on: boolean
  /** The colour of the subject. */
  tone: string
  onClick: () => void
  children: ReactNode
}

/**
 * The tone must be a `#rrggbb` colour, because two digits for the opacity are appended to it.
 */
export const ExamChoiceChip = ({ on, tone, onClick, children }: ExamChoiceChipProps) => (
  <button
    type="button"
    aria-pressed={on}
    onClick={onClick}
    className={`press-95 min-h-9 rounded-full px-3.5 font-extrabold text-[12.5px] ${on ? 'text-ink' : 'text-mut inset-ring inset-ring-line-strong hover:text-ink'}`}
    style={on ? { background: `${tone}26`, boxShadow: `inset 0 0 0 1.5px ${tone}` } : undefined}
  >
    {children}
  </button>
)
