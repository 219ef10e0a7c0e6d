import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon, type IconProps } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'

// The pieces that a book's preview, a handout's sheet and the connect page have in common.

export function LibraryStatTile({ value, label }: { value: number | string; label: string }) {
  return (
    <p className="flex h-15.5 flex-col items-center justify-center rounded-vm-lg bg-sunk inset-ring inset-ring-line">
      <span className="font-black text-[16px] text-ink tabular-nums">{toPersianDigits(value)}</span>
      <span className="text-[11px] text-faint">{label}</span>
    </p>
  )
}

export const DetailLabel = ({ children }: { children: ReactNode }) => (
  <h4 className="mb-2 flex items-center gap-1.5 font-extrabold text-[12.5px] text-mut">{children}</h4>
)

export function ContentsList({ label, children }: { label: string; children: ReactNode }) {
  return (
    <section>
      <DetailLabel>{label}</DetailLabel>
      <ol className="divide-y divide-line rounded-vm-lg bg-sunk px-3 inset-ring inset-ring-line">{children}</ol>
    </section>
  )
}

interface ContentsRowProps {
  position: number
  /** Shows a double check in place of the position. */
  review?: boolean
  title: string
  /** Shown beneath the title. */
  note?: string | null
  /** Shown at the end of the row. */
  meta?: string
}

export function ContentsRow({ position, review, title, note, meta }: ContentsRowProps) {
  return (
    <li className="flex items-center gap-2.5 py-2.5">
      <span
        className={mergeClassNames(
          'grid size-6.5 shrink-0 place-items-center rounded-full font-extrabold text-[11.5px]',
          review ? 'bg-brand-quiet text-brand-text' : 'bg-hover text-mut',
        )}
      >
        {review ? <Icon name="checks" size={15} /> : <span className="label-middle">{toPersianDigits(position)}</span>}
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-bold text-[13px] text-ink">{title}</span>
        {note && <span className="block truncate text-[11px] text-faint">{note}</span>}
      </span>
      {meta && <span className="shrink-0 text-[11.5px] text-faint">{meta}</span>}
    </li>
  )
}

/** The scrolling part of a sheet. It gives up all its room before the footer has to give up any. */
export const DetailBody = ({ children }: { children: ReactNode }) => (
  <ScrollColumn className="shrink-[9999] gap-3.5 px-4.5">{children}</ScrollColumn>
)

/** Stays in view beneath the scrolling details. It scrolls itself when the keyboard leaves it too little room. */
export const DetailFooter = ({ children }: { children: ReactNode }) => (
  <footer className="no-scrollbar flex flex-col gap-2.5 overflow-y-auto border-line border-t px-4.5 pt-3.5 pb-5 *:shrink-0">
    {children}
  </footer>
)

export function FeatureLines({ lines }: { lines: readonly { icon: IconProps['name']; text: string }[] }) {
  return (
    <ul className="flex flex-col gap-2">
      {lines.map(({ icon, text }) => (
        <li key={icon} className="flex items-center gap-2.5 text-[12.5px] text-mut">
          <span className="grid size-7 shrink-0 place-items-center rounded-full bg-brand-quiet text-brand-text">
            <Icon name={icon} size={14} />
          </span>
          {text}
        </li>
      ))}
    </ul>
  )
}
