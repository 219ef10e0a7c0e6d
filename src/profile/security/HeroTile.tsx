/*
 * Draws the large icon tile of an account page, in one of the two tones that the class table has
 * as keys.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'

const tones = { info: 'bg-info-quiet text-info', brand: 'bg-brand-quiet text-brand-text' }

/** Stands above the title of an account page. */
export const HeroTile = ({ tone, icon }: { tone: keyof typeof tones; icon: IconName }) => (
  <span className={mergeClassNames('grid size-16 place-items-center rounded-vm-xl', tones[tone])}>
    <Icon name={icon} size={30} />
  </span>
)
