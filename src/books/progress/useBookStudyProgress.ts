/*
 * Joins a book's outline with the reading record on the device and hands out both the progress and
 * the edits. Edits write to that record and not to React state; the version hooks bring a new
 * render, which derives chapters, units and page states from the record again. Two effects follow:
 * one saves the spans by which progress is measured, the other reports goftars that were read
 * through.
 */
import { useEffect } from 'react'
import type { BookRecord } from '@/core/nav/bookRecord'
import { queueReadingComplete } from '@/study/shared/readingComplete'
import { saveOutlineSpans } from '../store/bookProgress'
import { useCollectionsVersion } from '../store/collections'
import { readRounds } from '../store/pageCounts'
import { readAsOf, useCountsVersion } from '../store/readingVersion'
import { bookVolumes } from '../store/volumes'
import type { BookChapter } from './bookChapters'
import { goftarSpanAt, goftarSpans, lessonSpans, volumeKeyOf } from './goftarSpans'
import { progressEdits } from './progressEdits'
import { reportReadGoftars } from './readGoftars'
import { loadVolumeCounts, volumeCounts, withReadingProgress } from './readingProgress'
import { chapterReadTarget, goftarReadTarget, type ReadTarget } from './readTargets'

type VolumeId = string | null

export interface PageReadState {
  /** Read in the current round. */
  read: boolean
  /**
   * Readings over all rounds, not just the current one.
   */
  count: number
  /**
   * Starts at 1: the finished rounds plus one.
   */
  round: number
}

/**
 * One shared array, so that the default for `whole` is the same value on each render and doesn't
 * look changed to the effect below.
 */
const noChapters: BookChapter[] = []

/** A book's outline with the student's progress, and what changes it. */
export interface BookStudyProgress {
  chapters: BookChapter[]
  /** What can be read: the chapters or, without an outline, whole volumes. */
  units: BookChapter[]
  countOf: (page: number, resourceId: VolumeId) => number
  pageState: (page: number, resourceId: VolumeId) => PageReadState
  roundForPage: (page: number, resourceId: VolumeId) => number
  studyPage: (page: number, resourceId: VolumeId) => void
  togglePageRead: (page: number, resourceId: VolumeId) => void
  readPageAgain: (page: number, resourceId: VolumeId) => void
  logReading: (pages: readonly number[], round: number, read: boolean, resourceId: VolumeId) => void
  /**
   * Marks the first `pages` pages as read in the current round and the rest as not: 3 for a goftar
   * on pages 15 to 24 marks 15, 16 and 17.
   */
  setPages: (goftarId: string, pages: number) => void
  markDone: (goftarId: string) => void
  markUnread: (goftarId: string) => void
  markChapterDone: (chapterId: string) => void
  resetChapter: (chapterId: string) => void
  nextRound: (goftarId: string) => void
  previousRound: (goftarId: string) => void
  resumePointFor: (goftarOrChapterId: string) => ReadTarget | null
}

/** `bookId` is empty while no book is open. `whole` is given for a book that has no outline. */
export function useBookStudyProgress(
  bookId: string,
  outline: readonly BookChapter[],
  book: Pick<BookRecord, 'volumes'> | null,
  whole: readonly BookChapter[] = noChapters,
): BookStudyProgress {
  const version = useCountsVersion()
  const collectionsVersion = useCollectionsVersion()
  const volumeIds = bookVolumes(book).map(volume => volume.resourceId)
  // Counts and rounds are read together, because a page is read only in comparison with its
  // goftar's round.
  const { counts, rounds } = readAsOf(version + collectionsVersion, () => ({
    counts: loadVolumeCounts(bookId, volumeIds),
    rounds: readRounds(bookId),
  }))
  // Taken from the outline only: in a book without one, no page has a goftar and the current round
  // stays 1.
  const spans = goftarSpans(outline, volumeIds)
  const chapters = withReadingProgress(outline, counts, rounds, volumeIds)
  const units = outline.length ? chapters : withReadingProgress(whole, counts, rounds, volumeIds)

  useEffect(
    () => saveOutlineSpans(bookId, lessonSpans(outline.length ? outline : whole, volumeIds)),
    [bookId, outline, whole, volumeIds],
  )
  // Takes `chapters` and not `units`, so whole volumes are never reported as goftars.
  useEffect(() => reportReadGoftars(bookId, chapters, volumeIds, queueReadingComplete), [bookId, chapters, volumeIds])

  // A resource that is none of several volumes has no key, and its pages show 0.
  const countOf = (page: number, resourceId: VolumeId) =>
    volumeCounts(counts, volumeKeyOf(volumeIds, resourceId))[page] ?? 0
  const roundForPage = (page: number, resourceId: VolumeId) => {
    const goftar = goftarSpanAt(spans, volumeKeyOf(volumeIds, resourceId), page)
    return (goftar ? (rounds[goftar.id] ?? 0) : 0) + 1
  }
  // These two take lists of goftars, so they are kept out of `edits` and wrapped below for one
  // goftar or a whole chapter.
  const { markDone, markUnread, ...edits } = progressEdits(bookId, volumeIds, spans)
  // An unknown chapter gives an empty list, and marking that changes nothing.
  const goftarsOf = (chapterId: string) =>
    outline.find(({ id }) => id === chapterId)?.goftars.map(goftar => goftar.id) ?? []

  return {
    ...edits,
    chapters,
    units,
    countOf,
    roundForPage,
    pageState: (page, resourceId) => {
      const count = countOf(page, resourceId)
      const round = roundForPage(page, resourceId)
      // With 2 readings a page is read in round 2 but not yet in round 3.
      return { read: count >= round, count, round }
    },
    markDone: goftarId => markDone([goftarId]),
    markUnread: goftarId => markUnread([goftarId]),
    markChapterDone: chapterId => markDone(goftarsOf(chapterId)),
    resetChapter: chapterId => markUnread(goftarsOf(chapterId)),
    resumePointFor: id => {
      const goftar = goftarReadTarget(chapters, id)
      const chapter = chapters.find(other => other.id === id)
      // A goftar's target is also null when it has no start page; a chapter with that id is then
      // tried.
      if (goftar || !chapter) return goftar
      const { page, resourceId } = chapterReadTarget(chapter)
      return { page, resourceId }
    },
  }
}
