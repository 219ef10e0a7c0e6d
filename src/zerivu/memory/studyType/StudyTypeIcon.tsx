/*
 * Draws a study type's icon on a rounded tile coloured by its tone. It is hidden from screen
 * readers, so the type's name has to stand beside it as text.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { StudyType } from '../data/memoryRecords'

/**
 * Partial makes a lookup possibly undefined, so the compiler demands the fallback to the brand
 * colours for a tone that is not listed.
 */
const tones: Partial<Record<string, string>> = {
  ember: 'bg-ember-quiet text-ember-text',
  gold: 'bg-gold-quiet text-gold-text',
  info: 'bg-info-quiet text-info',
  violet: 'bg-violet-quiet text-violet',
}

/**
 * The icon takes 48 percent of the tile, rounded to whole pixels: 44 gives 21 and 40 gives 19.
 */
export const StudyTypeIcon = ({ type, size = 44 }: { type: Pick<StudyType, 'icon' | 'tone'>; size?: number }) => (
  <span
    aria-hidden
    className={mergeClassNames(
      'grid shrink-0 place-items-center rounded-2xl',
      tones[type.tone] ?? 'bg-brand-quiet text-brand-text',
    )}
    style={{ width: size, height: size }}
  >
    <Icon name={type.icon as IconName} size={Math.round(0.48 * size)} />
  </span>
)
