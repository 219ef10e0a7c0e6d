import type { ResourceShelf } from '@/library/data/resourceShelves'

const sectionIcons = ['chapters', 'video', 'doc', 'exam', 'mine', 'note', 'upload', 'focus', 'image', 'camera'] as const
const sectionTones = ['brand', 'info', 'ember', 'violet', 'gold'] as const

export type SectionIcon = (typeof sectionIcons)[number]
export type SectionTone = (typeof sectionTones)[number]

export interface ShelfLook {
  key: string
  label: string
  icon: SectionIcon
  tone: SectionTone
}

/** The server may name an icon or a tone that this version of the app doesn't have. */
export const shelfLookOf = ({ key, label, icon, tone }: ResourceShelf): ShelfLook => ({
  key,
  label,
  icon: sectionIcons.find(known => known === icon) ?? 'doc',
  tone: sectionTones.find(known => known === tone) ?? 'ember',
})
