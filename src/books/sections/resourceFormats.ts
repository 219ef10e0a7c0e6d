/*
 * Maps each resource format to its label, icon and view action, and sorts formats into media and
 * reader ones. The `Record` types make a new format a type error until all three tables have an
 * entry for it.
 */
import type { ResourceFormat } from '@/library/data/libraryRecords'
import type { IconName } from '@/ui/icons/iconArt'
import type { SectionIcon } from '../page/shelfLook'

export const resourceFormatLabels: Record<ResourceFormat, string> = {
  pdf: 'PDF',
  html: 'صفحهٔ وب',
  image: 'عکس',
  video: 'ویدیو',
  audio: 'صوت',
  file: 'فایل',
}

export const resourceFormatIcons: Record<ResourceFormat, SectionIcon> = {
  pdf: 'doc',
  html: 'doc',
  image: 'image',
  video: 'video',
  audio: 'note',
  file: 'upload',
}

export const resourceViewActions: Record<ResourceFormat, { label: string; icon: IconName }> = {
  pdf: { label: 'مشاهده', icon: 'eye' },
  html: { label: 'مشاهده', icon: 'eye' },
  image: { label: 'دیدن', icon: 'image' },
  video: { label: 'پخش', icon: 'play2' },
  audio: { label: 'پخش', icon: 'play2' },
  file: { label: 'دریافت', icon: 'download' },
}

/**
 * The plain `file` format is neither media nor a reader format, so the two checks are not
 * opposites.
 */
export const isMediaFormat = (format: ResourceFormat) => format === 'image' || format === 'video' || format === 'audio'

/** These open in the reader, and the tutor can learn them. */
export const isReaderFormat = (format: ResourceFormat) => format === 'pdf' || format === 'html'
