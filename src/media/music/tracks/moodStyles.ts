import type { IconName } from '@/ui/icons/iconArt'
import type { FocusMood } from './trackRecords'

interface MoodStyle {
  label: string
  icon: IconName
  color: string
  /** For a background behind text. */
  quiet: string
}

export const moodStyles: Record<FocusMood, MoodStyle> = {
  lofi: { label: 'لوفای', icon: 'moon', color: 'var(--vm-violet)', quiet: 'var(--vm-violet-quiet)' },
  piano: { label: 'پیانو', icon: 'music', color: 'var(--vm-info)', quiet: 'var(--vm-info-quiet)' },
  rain: { label: 'باران', icon: 'cloud', color: 'var(--vm-info)', quiet: 'var(--vm-info-quiet)' },
  nature: { label: 'طبیعت', icon: 'leaf', color: 'var(--vm-brand-text)', quiet: 'var(--vm-brand-quiet)' },
  cafe: { label: 'کافه', icon: 'sun', color: 'var(--vm-ember)', quiet: 'var(--vm-ember-quiet)' },
  ambient: { label: 'محیطی', icon: 'sparkle', color: 'var(--vm-violet)', quiet: 'var(--vm-violet-quiet)' },
}
