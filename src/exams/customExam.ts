import type { CustomExam, CustomExamSection, CustomExamSitting, PageRange } from './data/examRecords'

export const blankCustomSection = (): CustomExamSection => ({
  subject: '',
  book_id: null,
  ranges: [],
  whole_book: false,
  units: [],
  questions: null,
})

export const blankCustomSitting = (day: string): CustomExamSitting => ({
  day,
  format: 'descriptive',
  sections: [blankCustomSection()],
})

/** A book that the tutor named without knowing it counts as the subject. */
const subjectOf = ({ book_id, book_name, subject }: CustomExamSection) =>
  subject.trim() || (book_id === null ? book_name?.trim() : '') || ''

const hasSectionContent = (section: CustomExamSection) => section.book_id !== null || subjectOf(section) !== ''

/** Page fields that were left empty give the range 0 to 0. */
const isFilledIn = ({ from, to }: PageRange) => from !== 0 || to !== 0

export function normaliseSection(section: CustomExamSection): CustomExamSection {
  const { book_name: _bookName, ...rest } = section
  return {
    ...rest,
    subject: subjectOf(section),
    ranges: section.whole_book ? [] : section.ranges.filter(isFilledIn),
  }
}

export const normaliseSitting = (sitting: CustomExamSitting): CustomExamSitting => ({
  ...sitting,
  sections: sitting.sections.filter(hasSectionContent).map(normaliseSection),
})

/** Returns the exam as it is sent: in the order of its days, and without what was left blank. */
export const normaliseCustomExam = (exam: CustomExam): CustomExam => ({
  ...exam,
  title: exam.title.trim(),
  sittings: exam.sittings.toSorted((a, b) => a.day.localeCompare(b.day)).map(normaliseSitting),
})

/**
 * Returns the first reason why the exam can't be saved, or null if it can. A past day is accepted if it is one of the
 * `storedDays`, so that an exam of several days can still be changed after the first.
 */
export function validateCustomExam(
  { title, sittings }: CustomExam,
  today: string,
  storedDays: readonly (string | null)[] = [],
): string | null {
  if (!title.trim()) return 'یه اسم براش بنویس'
  if (!sittings.length) return 'حداقل یه روز امتحان بذار'
  if (sittings.some(({ day }) => day < today && !storedDays.includes(day))) return 'روزِ گذشته نمی‌شه؛ تاریخ رو درست کن'
  const hasWrongPages = sittings
    .flatMap(({ sections }) => sections.filter(hasSectionContent))
    .some(({ ranges }) => ranges.filter(isFilledIn).some(({ from, to }) => from < 1 || to < from))
  return hasWrongPages ? 'صفحه‌ها رو درست بنویس (از کوچیک به بزرگ)' : null
}
