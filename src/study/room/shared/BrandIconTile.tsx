/*
 * Draws an icon in a rounded, brand-tinted square that keeps its size when a flex row gets narrow.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'

export const BrandIconTile = ({ icon }: { icon: IconName }) => (
  <span className="grid size-10 shrink-0 place-items-center rounded-vm-md bg-brand-quiet text-brand-text">
    <Icon name={icon} size={18} strokeWidth={2.3} />
  </span>
)
