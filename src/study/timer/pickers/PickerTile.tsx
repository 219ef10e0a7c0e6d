/*
 * A tile for a grid of choices, with a picture on top and a title and a smaller line below, each
 * cut after two lines. The caller supplies the picture and handles the tap.
 */
import type { ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface PickerTileProps {
  title: string
  sub: string
  lead: ReactNode
  active?: boolean
  onClick: () => void
}

/**
 * Since active falls back to false, tiles that can't be chosen for good still report themselves as
 * not pressed.
 */
export function PickerTile({ title, sub, lead, active = false, onClick }: PickerTileProps) {
  return (
    <button
      type="button"
      aria-pressed={active}
      onClick={onClick}
      className={mergeClassNames(
        'press-96 flex min-w-0 flex-col items-start gap-2 rounded-vm-lg p-2.5 text-start',
        active ? 'bg-brand-quiet inset-ring-[1.5px] inset-ring-brand-mark' : 'bg-raised inset-ring inset-ring-line',
      )}
    >
      <span className="grid h-9 place-items-center">{lead}</span>
      <span className="w-full">
        <span className="line-clamp-2 font-extrabold text-[12.5px] text-ink leading-relaxed">{title}</span>
        <span className="line-clamp-2 text-[10.5px] text-faint leading-relaxed">{sub}</span>
      </span>
    </button>
  )
}
