/*
 * Lays out one block of the editor: a header with an icon, a title, an optional text button and an
 * optional note, then the field's own content. It keeps no state, and the title also names the
 * section for screen readers.
 */
import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'

interface EditorSectionProps {
  icon: IconName
  title: string
  /** A text button at the end of the header. */
  aside?: { label: string; icon?: IconName; onClick: () => void }
  /**
   * An empty or absent note renders no paragraph, so it leaves no gap.
   */
  note?: string
  children: ReactNode
}

/**
 * The text button is small, so an invisible layer spreads its tap area past its edges.
 */
export function EditorSection({ icon, title, aside, note, children }: EditorSectionProps) {
  return (
    <section aria-label={title} className="flex flex-col gap-2.5 overflow-clip rounded-vm-lg bg-ink/4 px-3.5 py-3">
      <header>
        <div className="flex items-center gap-1.5">
          <Icon name={icon} size={15} className="text-brand-text" />
          <h3 className="label-middle flex-1 font-extrabold text-[13px] text-ink">{title}</h3>
          {aside && (
            <button
              type="button"
              onClick={aside.onClick}
              className="relative flex items-center gap-1 font-bold text-[12px] text-brand-text after:absolute after:-inset-2.5"
            >
              {aside.icon && <Icon name={aside.icon} size={13} />}
              {aside.label}
            </button>
          )}
        </div>
        {note && <p className="mt-1 text-[11.5px] text-mut">{note}</p>}
      </header>
      {children}
    </section>
  )
}
