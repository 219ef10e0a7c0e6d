/*
 * Turns books as the library's API describes them into the records used by the rest of the app.
 * toBookRecord builds one record: it finds the subject's look, picks the files that count as
 * volumes and works out the page spans of the lessons. toBookRecords sorts the whole catalogue
 * first and then converts each book. The helpers for names and files are exported too, so that
 * other code picks the same reference and the same volumes.
 */
import { type BookTopic, buildBookChapters, wholeVolumes } from '@/books/progress/bookChapters'
import { lessonSpans } from '@/books/progress/goftarSpans'
import { apiBaseUrl } from '@/core/api/apiBase'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { CatalogBook, CatalogResource, CatalogTopic } from './libraryRecords'

interface Subject {
  name: string
  sigil: string
  palette: BookRecord['palette']
}

const subjects: Record<string, Subject> = {
  bio: { name: 'زیست‌شناسی', sigil: '🌿', palette: ['#166534', '#15803d', '#052e16'] },
  chem: { name: 'شیمی', sigil: '\u2697\uFE0F', palette: ['#7c2d12', '#c2410c', '#431407'] },
  phys: { name: 'فیزیک', sigil: '🧲', palette: ['#1e3a8a', '#2563eb', '#172554'] },
  math: { name: 'ریاضی', sigil: '📐', palette: ['#4c1d95', '#7c3aed', '#2e1065'] },
  geo: { name: 'جغرافیا', sigil: '\u{1F5FA}\uFE0F', palette: ['#134e4a', '#0d9488', '#042f2e'] },
}
const subjectAliases: Record<string, string> = {
  biology: 'bio',
  chemistry: 'chem',
  physics: 'phys',
  mathematics: 'math',
  maths: 'math',
  geography: 'geo',
}
/**
 * A book takes its entry by id modulo 4, so there must be at least four, and a new order would
 * recolour books.
 */
const otherPalettes: BookRecord['palette'][] = [
  ['#1f2937', '#4b5563', '#111827'],
  ['#0f766e', '#14b8a6', '#042f2e'],
  ['#7c2d12', '#ea580c', '#431407'],
  ['#3730a3', '#6366f1', '#1e1b4b'],
]

/**
 * Subjects come from data, and a plain lookup of a word such as 'constructor' would find an
 * inherited member.
 */
const own = <Value>(table: Record<string, Value>, key: string) => (Object.hasOwn(table, key) ? table[key] : undefined)

/**
 * ' Mathematics ' becomes 'mathematics' and then 'math'. A name without an alias is returned in
 * its tidied form, and null gives an empty key.
 */
function subjectKey(subject: string | null): string {
  const key = (subject ?? '').trim().toLowerCase()
  return own(subjectAliases, key) ?? key
}

/** The subject in Persian, or null when it has no Persian name. */
export function subjectName(subject: string | null): string | null {
  const known = own(subjects, subjectKey(subject))
  if (known) return known.name
  // A name without Persian or Arabic letters gives null, so each caller picks its own fallback: a
  // general category in the record, the book's label in the sort.
  return subject && /[\u0600-\u06ff]/.test(subject) ? subject.trim() : null
}

/** The name of a book in addresses and records. */
export const bookRefOf = (book: CatalogBook) => book.slug || String(book.id)

/**
 * The book's own list decides both order and membership. Ids that match no primary file are
 * skipped, so the result can be empty even though primary files exist.
 */
export function primaryVolumesOf(book: CatalogBook): CatalogResource[] {
  const primary = book.resources.filter(resource => resource.role === 'primary')
  if (!book.volumes.length) return primary
  return book.volumes.flatMap(id => primary.find(resource => resource.id === id) ?? [])
}

/** The resource that stands for the book itself. */
export const primaryResourceOf = (book: CatalogBook): CatalogResource | null =>
  primaryVolumesOf(book)[0] ?? book.resources[0] ?? null

/** The files that make up the book, for reading and download. */
export function bookFilesOf(book: CatalogBook): CatalogResource[] {
  const volumes = primaryVolumesOf(book)
  // A book without volumes is read from its first file, and a book without files gives an empty
  // list.
  return volumes.length ? volumes : book.resources.slice(0, 1)
}

export const toBookTopic = (topic: CatalogTopic): BookTopic => ({
  id: topic.id,
  label: topic.label,
  number: topic.number,
  parentId: topic.parent_id,
  pageStart: topic.page_start,
  pageEnd: topic.page_end,
  resourceId: topic.resource_id,
})

export function toBookRecord(book: CatalogBook): BookRecord {
  const ref = bookRefOf(book)
  const subject = own(subjects, subjectKey(book.subject))
  // This can be a file that is not a volume, or null for a book without files. It supplies the
  // page count, the first printed page and the kind when there are no volumes to count.
  const main = primaryResourceOf(book)
  const volumes = primaryVolumesOf(book).map(resource => ({
    resourceId: resource.id,
    label: resource.volume_label || resource.title,
    title: resource.title,
    pages: resource.page_count ?? 0,
    printedPageStart: resource.printed_page_start,
    byteSize: resource.byte_size,
    versionId: resource.version_id,
    memberBookId: resource.member_book,
  }))
  // The two are used only as a pair. With one missing, the palette falls back to the subject's,
  // and then to one chosen by id.
  const { cover_color: color, cover_shade: shade } = book
  const coverVersion = book.cover_version ? `?v=${encodeURIComponent(book.cover_version)}` : ''

  // The pages are the sum of the volumes, so 20 and 10 give 30, and an unknown count adds 0. The
  // chapters are the topics without a parent, and chapter_count is used when there are none.
  const record: BookRecord = {
    id: ref,
    title: book.label,
    ...(book.short_label !== null && { shortTitle: book.short_label }),
    titleLatin: book.slug ?? '',
    author: '',
    category: subjectName(book.subject) ?? 'درسی',
    progress: 0,
    palette: color && shade ? [color, color, shade] : (subject?.palette ?? otherPalettes[Math.abs(book.id) % 4]!),
    sigil: subject?.sigil ?? '📘',
    pages: volumes.length ? volumes.reduce((sum, volume) => sum + volume.pages, 0) : (main?.page_count ?? 0),
    chapters: book.topics.filter(topic => topic.parent_id === null).length || book.chapter_count,
    rating: 0,
    resources: {
      notes: book.resources.filter(resource => resource.own).length,
      audio: 0,
      video: 0,
      pdf: book.resources.filter(resource => resource.kind !== 'question_set').length,
    },
    streak: 0,
    entityId: book.id,
    ...(book.has_cover && {
      coverImage: `${apiBaseUrl}/api/v1/library/books/${encodeURIComponent(ref)}/cover${coverVersion}`,
    }),
    printedPageStart: main?.printed_page_start ?? null,
    placements: book.placements.map(placement => ({
      gradeLevelId: placement.grade_level_id,
      branchId: placement.branch_id,
      fieldId: placement.field_id,
      groupId: placement.group_id,
      majorId: placement.major_id,
      gradeId: placement.grade_id,
      gradeNumber: placement.grade_number,
    })),
    ...(main && { kindLabel: main.kind_label }),
    publishYear: book.publish_year,
    volumes,
    collections: book.collections,
    status: book.status,
    statusNote: book.status_note,
  }
  // The ids tell lessonSpans which files the book has now, since an outline can name one that was
  // replaced.
  const volumeIds = volumes.map(volume => volume.resourceId)
  const outline = buildBookChapters(book.topics.map(toBookTopic))
  // The lessons are added last, because wholeVolumes reads the finished record. It is used only
  // when the topics give no outline.
  return { ...record, lessons: lessonSpans(outline.length ? outline : wholeVolumes(record), volumeIds) }
}

/**
 * One collator serves every comparison. Its compare is already bound, so it can be taken off the
 * object.
 */
const { compare } = new Intl.Collator('fa')

/** The catalogue in the order of its lists: by subject, single grades before joint books, by grade. */
export function toBookRecords(books: readonly CatalogBook[]): BookRecord[] {
  // The first map makes a new array, so the sort leaves the caller's list alone, and each sort key
  // is worked out once per book.
  return books
    .map(book => {
      // Placements are used only when the book lists no grades. Grades 7 and 8 make a joint book
      // sorted under 7, and a book with no grade gets 99 and comes after the graded ones of its
      // group.
      const grades = book.grades.length ? book.grades : book.placements.map(placement => placement.grade_number)
      return {
        book,
        subject: subjectName(book.subject) ?? book.label,
        joint: grades.length > 1 ? 1 : 0,
        grade: grades.length ? Math.min(...grades) : 99,
      }
    })
    .sort(
      (a, b) =>
        compare(a.subject, b.subject) ||
        a.joint - b.joint ||
        a.grade - b.grade ||
        a.book.display_order - b.book.display_order ||
        compare(a.book.label, b.book.label),
    )
    .map(({ book }) => toBookRecord(book))
}
