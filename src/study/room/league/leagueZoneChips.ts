import type { IconName } from '@/ui/icons/iconArt'
import type { LeagueHeading } from './leagueProgress'

interface ZoneChip {
  label: string
  icon: IconName
  /** The accent as three numbers, for tints of it. */
  rgb: string
  /** Classes of the chip. */
  chip: string
  /** Class of a line of text under this heading. */
  text: string
}

const brand = { rgb: 'var(--vm-brand-text-rgb)', chip: 'bg-brand-quiet text-brand-text', text: 'text-brand-text' }

/** How the league's card and sheet show what awaits the student at the end of the week. */
export const leagueZoneChips: Record<LeagueHeading, ZoneChip> = {
  up: { label: '▲ داری صعود می‌کنی', icon: 'bolt', ...brand },
  stay: { label: '● جات امنه', icon: 'bolt', rgb: 'var(--vm-info-rgb)', chip: 'bg-hover text-mut', text: 'text-mut' },
  down: {
    label: '▼ در خطر سقوط',
    icon: 'warn',
    rgb: '255 138 61',
    chip: 'bg-ember-quiet text-ember-text',
    text: 'text-ember-text',
  },
  bronze: { label: 'شنبه: لیگ برنزی', icon: 'check', ...brand },
}
