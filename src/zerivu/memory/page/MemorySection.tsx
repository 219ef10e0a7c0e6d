/*
 * Provides the frame that the memory page's sections share: a heading with an optional note above
 * a card of rows. The card and the chevron are also exported alone, for rows that need no heading
 * or build their own trailing part.
 */
import { type ReactNode, useId } from 'react'
import { Icon } from '@/ui/icons/Icon'

interface MemorySectionProps {
  title: string
  /** A faint note at the heading's end. */
  note?: string
  children: ReactNode
}

/** A titled card whose rows are separated by hairlines. */
export function MemorySection({ title, note, children }: MemorySectionProps) {
  // Ties the section to its heading for screen readers. A generated id keeps several sections on
  // one page from clashing.
  const id = useId()
  return (
    <section aria-labelledby={id} className="flex flex-col gap-2">
      <div className="flex items-baseline justify-between gap-3 px-1">
        <h2 id={id} className="shrink-0 font-extrabold text-[13.5px] text-mut">
          {title}
        </h2>
        {note && <span className="min-w-0 truncate text-[11px] text-faint">{note}</span>}
      </div>
      <MemoryCard>{children}</MemoryCard>
    </section>
  )
}

/**
 * The hairlines fall between direct children, so each row must be a single element; a wrapper
 * around several rows would lose the lines between them.
 */
export const MemoryCard = ({ children }: { children: ReactNode }) => (
  <div className="divide-y divide-line rounded-vm-xl bg-surf px-4 shadow-vm-card">{children}</div>
)

/**
 * The icon is turned by 90 degrees here, so callers use it as it is.
 */
export const RowChevron = () => (
  <Icon name="chev" size={13} strokeWidth={2.4} className="shrink-0 rotate-90 text-faint" />
)
