import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'

interface OfferRowProps {
  art: ReactNode
  title: ReactNode
  line: ReactNode
  /** A button or a badge at the end of the row. */
  end?: ReactNode
}

/** The head of a card that offers a way to get or to spend a balance. */
export function OfferRow({ art, title, line, end }: OfferRowProps) {
  return (
    <span className="flex items-center gap-3 text-start">
      <span className="flex shrink-0">{art}</span>
      <span className="min-w-0 flex-1">
        <span className="block font-extrabold text-[14px] text-ink">{title}</span>
        <span className="block text-[12px] text-mut leading-5">{line}</span>
      </span>
      {end}
    </span>
  )
}

export function BrandCircle({ icon }: { icon: IconName }) {
  return (
    <span className="grid size-9 shrink-0 place-items-center rounded-full bg-brand-quiet text-brand-text">
      <Icon name={icon} size={18} strokeWidth={2.2} />
    </span>
  )
}
