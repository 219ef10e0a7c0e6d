import { countLabel, joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { formatRelativeDay } from '@/core/format/times'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { BookTile } from '../controls/BookTileGrid'
import { type BookChapter, cleanChapterTitle } from '../progress/bookChapters'
import { chapterAtPlace, mostRoundsChapter, readingSummary, sameVolume } from '../progress/readingSummary'
import type { BookStudyProgress } from '../progress/useBookStudyProgress'
import type { ReadingPosition } from '../store/positions'
import {
  bookVolumes,
  firstVolumeId,
  lessonPages,
  printedPageInVolume,
  resolveVolumeId,
  volumeLabel,
} from '../store/volumes'
import type { BookPageController, ResourceShelfSummary } from './useBookPageController'

export function bookMetaLine(book: BookRecord, units: readonly BookChapter[]) {
  const { category, title } = book
  return joinParts([
    category !== 'درسی' && !title.includes(category) && category,
    countLabel(units.filter(({ idx }) => idx > 0).length, 'فصل'),
    countLabel(readingSummary(units).totalPages || lessonPages(book), 'صفحه'),
  ])
}

export function continueTexts(
  book: BookRecord,
  { chapters, units }: Pick<BookStudyProgress, 'chapters' | 'units'>,
  position: ReadingPosition | null,
  now: number,
) {
  if (!position) {
    const [first] = chapters
    return {
      title: 'شروع خواندن',
      line: first ? `از فصل ${toPersianDigits(first.idx)}: ${cleanChapterTitle(first.title)}` : null,
    }
  }
  const volumeId = resolveVolumeId(book, position.resourceId)
  const chapter = chapterAtPlace(book, chapters, position.page, volumeId)
  return {
    title: readingSummary(units).percent >= 100 ? 'مطالعهٔ دوباره' : 'ادامه بده',
    line: joinParts([
      volumeLabel(book, volumeId),
      chapter && `فصل ${toPersianDigits(chapter.idx)}`,
      `صفحهٔ ${toPersianDigits(printedPageInVolume(book, volumeId, position.page) ?? '—')}`,
      position.at ? formatRelativeDay(position.at, now) : null,
    ]),
  }
}

export function volumeRows(book: BookRecord, units: readonly BookChapter[], position: ReadingPosition | null) {
  return bookVolumes(book).map(volume => {
    const { resourceId } = volume
    const summary = readingSummary(units.filter(unit => sameVolume(unit.resourceId, resourceId, firstVolumeId(book))))
    const resumePage = position?.resourceId === resourceId ? position.page : position?.furthestByVolume?.[resourceId]
    return { volume, ...summary, totalPages: summary.totalPages || volume.pages, resumePage: resumePage ?? null }
  })
}

export function progressFoot(units: readonly BookChapter[]) {
  const most = mostRoundsChapter(units)
  if (most) {
    const rounds = `${toPersianDigits(most.rounds)} دور کامل`
    const { idx } = most.chapter
    return { text: idx > 0 ? `فصل ${toPersianDigits(idx)}: ${rounds}` : rounds, hasRounds: true }
  }
  const { percent } = readingSummary(units)
  return { text: percent > 0 ? `٪${toPersianDigits(percent)} خوانده شده` : 'هنوز شروع نشده', hasRounds: false }
}

export function bookTiles(
  chapters: readonly BookChapter[],
  { shelves, own }: BookPageController['resourceCounts'],
  noteCount: number,
): BookTile[] {
  return [
    {
      section: 'chapters',
      title: 'فصل‌ها و گفتارها',
      sub: 'فصل تمام شده',
      icon: 'chapters',
      tone: 'brand',
      count: { value: readingSummary(chapters).chaptersDone, of: chapters.length },
      wide: true,
    },
    ...shelves.map(materialTile),
    {
      section: 'mine',
      title: 'مال من',
      sub: 'یادداشت و جزوه',
      icon: 'mine',
      tone: 'gold',
      count: { value: own + noteCount },
      wide: shelves.length % 2 === 0,
    },
  ]
}

function materialTile({ key, label, icon, tone, topicIds }: ResourceShelfSummary): BookTile {
  const tile = { section: 'materials', param: key, title: label, icon, tone } as const
  if (!topicIds.length) return { ...tile, sub: 'هنوز چیزی نیست' }
  return { ...tile, sub: topicIds.some(Boolean) ? 'به تفکیک فصل' : 'برای کل کتاب', count: { value: topicIds.length } }
}
