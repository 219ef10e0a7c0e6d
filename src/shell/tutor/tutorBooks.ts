/*
 * Turns a catalogue book into what the tutor's pickers show. `tutorBookEntryOf` makes the book's
 * entry with a line of details, and `tutorTopicsOf` lists its topics with printed page numbers.
 * The latter relies on `pickVolume`, because a page can be converted only with the volume it
 * belongs to.
 */
import { gradeName } from '@/books/store/bookLookup'
import { toPrintedPage } from '@/books/store/volumes'
import { countLabel, joinParts } from '@/core/format/lines'
import { primaryResourceOf, primaryVolumesOf, toBookRecord } from '@/library/data/bookRecords'
import type { CatalogBook } from '@/library/data/libraryRecords'
import type { TutorBookEntry, TutorTopic } from '@/zerivu/entry/tutorProps'

// These functions convert catalogue books into the entries of the tutor's book and topic pickers.

const chaptersOf = (book: CatalogBook) => book.topics.filter(topic => !topic.parent_id)

export function tutorBookEntryOf(book: CatalogBook): TutorBookEntry {
  // If no top-level topics are listed, the count is 0 and the book's `chapter_count` is used
  // instead.
  const about = joinParts([gradesText(book), countLabel(chaptersOf(book).length || book.chapter_count, 'فصل')])
  const shared = book.resources.filter(resource => !resource.own)
  // Role and kind are counted separately, so a supplement that is a video counts in both lines.
  const kinds = [
    shared.some(({ role }) => role === 'primary') && 'کتاب',
    countLabel(shared.filter(({ role }) => role === 'supplement').length, 'جزوه'),
    countLabel(shared.filter(({ kind }) => kind === 'video').length, 'ویدیو'),
  ].filter(Boolean)
  // Sources are named only if there are at least two kinds. A book with just its primary resource
  // gets no such part.
  const sources = kinds.length > 1 && `منابع: ${joinParts(kinds)}`
  return { id: book.id, book: toBookRecord(book), meta: joinParts([about, sources], ' — ') }
}

function gradesText({ grades }: CatalogBook) {
  // Without this return, `Math.min` of an empty list would give Infinity as the grade.
  if (!grades.length) return ''
  const first = `پایهٔ ${gradeName(Math.min(...grades))}`
  return grades.length > 1 ? `${first} تا ${gradeName(Math.max(...grades))}` : first
}

/** Returns the first of the given volumes that the book has, or else the book's first volume. */
export function pickVolume(book: CatalogBook, ...ids: (string | null | undefined)[]) {
  const volumes = primaryVolumesOf(book)
  // The order of `ids` decides, not the order of the volumes. With volumes a and b, the ids null,
  // b, a give b: ids without a match become empty lists, which `flatMap` drops.
  return ids.flatMap(id => volumes.find(volume => volume.id === id) ?? [])[0] ?? primaryResourceOf(book)
}

export function tutorTopicsOf(book: CatalogBook): TutorTopic[] {
  const chapters = chaptersOf(book)
  const hasVolumes = primaryVolumesOf(book).length > 1
  // A chapter without a number of its own gets its place among the chapters, so the third one gets
  // 3. A subtopic without a number keeps null.
  return book.topics.map(topic => {
    const volume = pickVolume(book, topic.resource_id)
    // Only null means that there is no page, so a page 0 would still be converted.
    const printed = (page: number | null) => (page === null ? null : toPrintedPage(page, volume?.printed_page_start))
    return {
      id: topic.id,
      label: topic.label,
      parentId: topic.parent_id,
      number: topic.number ?? (topic.parent_id ? null : chapters.indexOf(topic) + 1),
      pageStart: printed(topic.page_start),
      pageEnd: printed(topic.page_end),
      resourceId: volume?.id ?? null,
      volume: hasVolumes && volume ? volume.volume_label || volume.title : null,
    }
  })
}
