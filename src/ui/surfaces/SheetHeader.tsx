/*
 * Draws the top bar of a sheet: the titles take the free width, and the close button stands at the
 * end. The button only calls onClose, so taking the sheet away is up to the caller.
 */
import type { ReactNode } from 'react'
import { Icon } from '../icons/Icon'

interface SheetHeaderProps {
  title: ReactNode
  subtitle?: ReactNode
  /** Stands between the titles and the close button. */
  aside?: ReactNode
  /** The close button's name for screen readers. */
  closeLabel?: string
  onClose: () => void
}

/**
 * closeLabel changes the aria-label alone; the tooltip keeps its fixed word. The button's after
 * layer reaches past its edges, so it can be pressed slightly outside what is drawn.
 */
export function SheetHeader({ title, subtitle, aside, closeLabel = 'بستن', onClose }: SheetHeaderProps) {
  return (
    <header dir="rtl" className="flex items-center gap-3 px-4.5 pt-1 pb-3">
      <div className="min-w-0 flex-1">
        <h2 className="truncate font-black text-[18px] text-ink">{title}</h2>
        {subtitle && <p className="text-[12px] text-faint">{subtitle}</p>}
      </div>
      {aside}
      <button
        type="button"
        aria-label={closeLabel}
        title="بستن"
        onClick={onClose}
        className="relative grid size-9 shrink-0 place-items-center rounded-vm-md text-mut inset-ring inset-ring-line-strong after:absolute after:-inset-1 active:bg-hover"
      >
        <Icon name="x" size={17} strokeWidth={2.4} />
      </button>
    </header>
  )
}
