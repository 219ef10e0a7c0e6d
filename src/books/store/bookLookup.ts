import type { BookPlacement, BookRecord, BookVolume } from '@/core/nav/bookRecord'
import { type BookSection, bookSections } from '@/core/nav/navEntry'
import type { StudentPlacement } from '@/onboarding/placement'

const gradeNames = ['اول', 'دوم', 'سوم', 'چهارم', 'پنجم', 'ششم', 'هفتم', 'هشتم', 'نهم', 'دهم', 'یازدهم', 'دوازدهم']

export const gradeName = (grade: number) => (grade ? (gradeNames[grade - 1] ?? String(grade)) : '')

export const gradeLabel = (grade: number) => `پایهٔ ${gradeName(grade)}`

/**
 * Arabic letters as Persian ones, without joiners, direction marks and spaces, in lower case. Most phone keyboards hide
 * the non-joiner, so students type a space or nothing where a title has one.
 */
const foldSearchText = (text: string) =>
  text
    .replaceAll('\u064a', '\u06cc')
    .replaceAll('\u0643', '\u06a9')
    .replace(/[\s\u200c\u200e\u200f]/g, '')
    .toLowerCase()

export const matchesQuery = (text: string, query: string) => foldSearchText(text).includes(foldSearchText(query))

export const bookShortTitle = (book: Pick<BookRecord, 'title' | 'shortTitle'>) => book.shortTitle?.trim() || book.title

/** The grades in which the book is taught, in order. */
export const bookGradeNumbers = (book: Pick<BookRecord, 'placements'>) =>
  [...new Set(book.placements?.map(placement => placement.gradeNumber))].sort((a, b) => a - b)

export function placementMatches(book: BookPlacement, student: StudentPlacement) {
  if (book.gradeId !== student.gradeId) return false
  if (book.majorId === null || book.majorId === student.majorId) return true
  const isForWholeBranch = book.groupId === null && book.branchId !== null && book.branchId === student.branchId
  return student.groupId !== null && isForWholeBranch
}

export const bookFitsPlacement = (book: Pick<BookRecord, 'placements'>, student: StudentPlacement | null) =>
  student !== null && Boolean(book.placements?.some(placement => placementMatches(placement, student)))

/** An outline entry with a point between its number and its name. */
export const outlineLabel = (label: string) => label.replace(/\s*[—:]\s*/, ' • ')

interface VolumeGroup<Item> {
  volume: BookVolume | null
  items: Item[]
}

/** Chapters under their volumes; a book of one volume is one group without a name. */
export function groupChaptersByVolume<Item extends { resourceId?: string | null }>(
  items: readonly Item[],
  volumes: readonly BookVolume[] | undefined,
): VolumeGroup<Item>[] {
  if (!items.length) return []
  if (!volumes || volumes.length < 2) return [{ volume: null, items: [...items] }]
  const isKnown = (id: string | null | undefined) => volumes.some(volume => volume.resourceId === id)
  return volumes
    .map((volume, index) => ({
      volume,
      items: items.filter(({ resourceId }) => (isKnown(resourceId) ? resourceId === volume.resourceId : index === 0)),
    }))
    .filter(group => group.items.length)
}

export const isBookSection = (key: string | null | undefined): key is BookSection =>
  (bookSections as readonly unknown[]).includes(key)

/** The reader's place, from the query of its address. */
export function parseReaderQuery(text: string) {
  const query = new URLSearchParams(text)
  const page = Number(query.get('p'))
  return {
    resourceId: query.get('r')?.trim() || null,
    page: Number.isInteger(page) && page >= 1 ? page : null,
  }
}

/** Finds the chapter's number and the lesson in the text that names a place in a book. */
export function parseChapterPlace(text: string | null | undefined) {
  const [, word, number] = /(گفتار|درس)\s*([0-9۰-۹]+)/.exec(text ?? '') ?? []
  return {
    chapterNumber: /فصل\s*([0-9۰-۹]+)/.exec(text ?? '')?.[1] ?? null,
    section: word ? `${word} ${number}` : null,
  }
}
