/*
 * Frames a group of choices with a title line above and an optional hint below, leaving the layout
 * of the choices to its children.
 */
import type { ReactNode } from 'react'

interface StudioSectionProps {
  /**
   * Used twice, as the visible heading and as the name of the region for screen readers, hence
   * plain text and not a node.
   */
  label: string
  /** Stands at the end of the title's line. */
  aside?: ReactNode
  hint?: string
  children: ReactNode
}

/** One titled group of choices. */
export function StudioSection({ label, aside, hint, children }: StudioSectionProps) {
  return (
    <section aria-label={label} className="flex flex-col gap-2.5">
      <div className="flex items-center justify-between gap-3">
        <h3 className="font-black text-[14px] text-ink">{label}</h3>
        {aside && <span className="flex items-center gap-1.5 font-bold text-[11.5px] text-faint">{aside}</span>}
      </div>
      {children}
      {hint && <p className="text-[11.5px] text-faint leading-5">{hint}</p>}
    </section>
  )
}
