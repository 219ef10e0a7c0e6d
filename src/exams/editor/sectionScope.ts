import { toPersianDigits } from '@/core/format/persian'
import type { CustomExamSection, PageRange } from '../data/examRecords'

export const scopeModes = [
  { value: 'pages', label: 'صفحه' },
  { value: 'chapters', label: 'فصل' },
  { value: 'whole', label: 'کل کتاب' },
  { value: 'unknown', label: 'نمی‌دونم' },
] as const
/** How the student says what a section covers. */
export type ScopeMode = (typeof scopeModes)[number]['value']

export function scopeModeOf({ whole_book, units }: CustomExamSection): ScopeMode {
  if (whole_book) return 'whole'
  return units.length ? 'chapters' : 'pages'
}

/** Returns the changes that leave only what belongs to the mode. */
export const scopeChanges = (mode: ScopeMode): Partial<CustomExamSection> => ({
  whole_book: mode === 'whole',
  ...(mode !== 'pages' && { ranges: [] }),
  ...(mode !== 'chapters' && { units: [] }),
})

const noPages: PageRange = { from: 0, to: 0 }

/** Changes the first range, which is the one with fields, and keeps the others. */
export const changeFirstRange = ([first = noPages, ...others]: PageRange[], change: Partial<PageRange>) => [
  { ...first, ...change },
  ...others,
]

const { compare } = new Intl.Collator('fa', { numeric: true })

export const chapterUnit = (chapter: number) => toPersianDigits(`فصل ${chapter}`)

export const toggleUnit = (units: string[], unit: string) =>
  (units.includes(unit) ? units.filter(other => other !== unit) : [...units, unit]).sort(compare)

/** Without a count of its chapters, a book is offered with ten. */
export const offeredChapters = (chapters: number | undefined) => Math.min(20, chapters || 10)
