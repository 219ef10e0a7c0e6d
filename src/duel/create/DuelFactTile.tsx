/*
 * Draws one fact as a list item, so it belongs inside a list. In a flex row the tiles share the
 * width equally; the value stays on one line while the label may wrap.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'

/** One of the rules of a duel. */
export function DuelFactTile({ icon, value, label }: { icon: IconName; value: string; label: string }) {
  return (
    <li className="flex min-w-0 flex-1 flex-col items-center gap-0.5 rounded-vm-lg bg-ink/4 px-1.5 py-2.5 text-center">
      <Icon name={icon} size={18} className="mb-0.5 text-brand-text" />
      <span className="whitespace-nowrap font-black text-[12.5px] text-ink">{value}</span>
      <span className="text-balance text-[10.5px] text-mut leading-4">{label}</span>
    </li>
  )
}
