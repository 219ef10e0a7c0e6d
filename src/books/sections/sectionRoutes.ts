import type { BookSection } from '@/core/nav/navEntry'

export const bookSectionTitles: Record<BookSection, string> = {
  progress: 'پیشرفت من',
  time: 'زمان مطالعه',
  chapters: 'فصل‌ها و گفتارها',
  chapter: 'فصل',
  videos: 'ویدیو',
  notes: 'جزوه و خلاصه',
  questions: 'سؤال و تمرین',
  mine: 'مال من',
  materials: 'محتوا',
}

/** Each of these sections stands for the resource shelf of the same key. */
const shelfSections: readonly BookSection[] = ['videos', 'notes', 'questions']

/** The parameter of the `materials` section that opens a shelf on one chapter. */
export const shelfParam = (shelfKey: string, chapterId: string) => `${shelfKey}:${chapterId}`

/** Returns the shelf that a section shows and the chapter to start on, or null if it is not a shelf section. */
export function shelfRouteOf(section: BookSection, param: string | null) {
  if (shelfSections.includes(section)) return { key: section, chapterId: null }
  if (section !== 'materials') return null
  const [key, chapterId] = (param ?? '').split(':')
  return { key: key || null, chapterId: chapterId || null }
}
