import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { readPercent } from '../store/readCounts'
import { bookVolumes, isMultiVolume } from '../store/volumes'

// A book's outline: chapters made of goftars, its lessons, each on a range of pages of the file.

/** An entry of the outline as the catalogue gives it. */
export interface BookTopic {
  id: string
  label: string
  number: number | null
  /** The chapter of a lesson; null for a chapter. */
  parentId: string | null
  pageStart: number | null
  pageEnd: number | null
  resourceId: string | null
}

interface OutlinePart {
  id: string
  title: string
  /** 0 while unknown. */
  start: number
  end: number
  /** The volume whose pages are meant. */
  resourceId: string | null
  total: number
  /** Pages read in the current round. */
  readPages: number
  pct: number
  /** Finished rounds. */
  rounds: number
  /** How often all of its pages were read. */
  passes: number
}

export interface Goftar extends OutlinePart {
  lastPage: number | null
  resumePage: number | null
}

export interface BookChapter extends OutlinePart {
  /** Counts from 1 in each volume. It is 0 for a volume without an outline, which is read as a whole. */
  idx: number
  /** Never empty. */
  goftars: Goftar[]
  /** The chapter has no lessons and stands for one. */
  wholeUnit?: true
}

const unread = { readPages: 0, pct: 0, rounds: 0, passes: 0 }

/** The outline before anything is known of the student's progress. */
export function buildBookChapters(topics: readonly BookTopic[]): BookChapter[] {
  let volume: string | null = null
  let idx = 0
  return topics
    .filter(topic => topic.parentId === null)
    .map(topic => {
      const children = topics.filter(child => child.parentId === topic.id)
      const own = topic.resourceId || children.find(child => child.resourceId)?.resourceId || volume
      idx = volume && own !== volume ? 1 : idx + 1
      volume = own

      const goftars = children.length
        ? children.map((child, index) => toGoftar(child, lessonTitle(child, index), own))
        : [toGoftar(topic, topic.label, own)]
      return {
        ...unread,
        id: topic.id,
        idx,
        title: topic.label.includes('فصل')
          ? topic.label
          : `فصل ${toPersianDigits(topic.number ?? idx)} — ${topic.label}`,
        start: topic.pageStart || (goftars.find(goftar => goftar.start)?.start ?? 0),
        end: topic.pageEnd || (goftars.findLast(goftar => goftar.end)?.end ?? 0),
        resourceId: own,
        goftars,
        total: sumOf(goftars, 'total'),
        ...(!children.length && { wholeUnit: true as const }),
      }
    })
}

export const wholeBookLabel = 'کل کتاب'

/** What is read of a book without an outline: each volume as a whole, from its printed page 1. */
export function wholeVolumes(book: BookRecord): BookChapter[] {
  // Its outline has only not come yet.
  if (book.chapters > 0) return []
  const volumes = bookVolumes(book).length ? bookVolumes(book) : [{ ...book, resourceId: null, label: '' }]
  const topics = volumes
    .filter(({ pages }) => pages > 0)
    .map(
      ({ resourceId, label, pages, printedPageStart }): BookTopic => ({
        id: resourceId ?? book.id,
        label: isMultiVolume(book) ? label : wholeBookLabel,
        number: null,
        parentId: null,
        pageStart: printedPageStart || 1,
        pageEnd: pages,
        resourceId,
      }),
    )
  return buildBookChapters(topics).map(unit => ({ ...unit, idx: 0, title: unit.goftars[0]!.title }))
}

const lessonTitle = ({ label, number }: BookTopic, index: number) =>
  label.includes('گفتار') ? label : `گفتار ${toPersianDigits(number ?? index + 1)}: ${label}`

function toGoftar(topic: BookTopic, title: string, volume: string | null): Goftar {
  const start = topic.pageStart ?? 0
  const end = topic.pageEnd ?? 0
  return {
    ...unread,
    id: topic.id,
    title,
    start,
    end,
    total: start > 0 && end >= start ? end - start + 1 : 0,
    resourceId: topic.resourceId || volume,
    lastPage: null,
    resumePage: null,
  }
}

const sumOf = (goftars: readonly Goftar[], field: 'total' | 'readPages') =>
  goftars.reduce((sum, goftar) => sum + goftar[field], 0)

/** The chapter with these goftars and the progress that follows from them. */
export function withGoftars(chapter: BookChapter, goftars: Goftar[]): BookChapter {
  const total = sumOf(goftars, 'total')
  const readPages = sumOf(goftars, 'readPages')
  // A lesson whose pages are unknown can't be read, and must not keep its chapter unread for ever.
  const readable = goftars.filter(goftar => goftar.total > 0)
  const least = (field: 'rounds' | 'passes') =>
    readable.length ? Math.min(...readable.map(goftar => goftar[field])) : 0
  return {
    ...chapter,
    goftars,
    total,
    readPages,
    pct: readPercent(readPages, total),
    rounds: least('rounds'),
    passes: least('passes'),
  }
}

/** A resource's topic may be a chapter or one of its goftars. */
export const topicInChapter = (chapter: BookChapter, topicId: string | null) =>
  topicId === chapter.id || chapter.goftars.some(goftar => goftar.id === topicId)

/** The title without the word for goftar and its number, unless nothing else is there. */
export const cleanGoftarTitle = (title: string) =>
  title.replace(/^\s*گفتار\s*[0-9۰-۹]+\s*[ـ.\-:]?\s*/, '').trim() || title

/** The title without the word for chapter and its number, unless nothing else is there. */
export const cleanChapterTitle = (title: string) =>
  title.replace(/^\s*فصل\s*[0-9۰-۹]+\s*[ـ.\-:،—]?\s*/, '').trim() || title
