/*
 * Starts the sync hooks and a few effects beside them. Some of the effects run once per mount,
 * while others follow the signed-in user or the list of books.
 */
import { useEffect } from 'react'
import { syncBookStatuses } from '@/books/status/bookStatus'
import { takeReaderCrash } from '@/books/status/readerCrash'
import { saveCollections } from '@/books/store/collections'
import { useReadingSync } from '@/books/store/readingSync'
import { pullShelf, setShelfOwner } from '@/books/store/shelf'
import type { BookRecord } from '@/core/nav/bookRecord'
import { setTelemetryTag, trackImportantEvent } from '@/core/telemetry/telemetry'
import { useAfarinSync } from '@/economy/afarinQuery'
import { useExamReportNotices } from '@/exams/mine/useExamReportNotices'
import { useStudySync } from '@/study/data/sync/studyEngine'
import { flushMarksOutbox } from '@/study/marks/marksSync'
import { saveSpareTasks } from '@/study/planner/data/spareTasks'
import { useServerLink } from './pulse/useServerLink'
import { useDuelRequests } from './useDuelRequests'
import { useNewDay } from './useNewDay'
import { useTappedDuelAnswers } from './useTappedDuelAnswers'

/** Runs the background work, such as syncing, for as long as the root screen is mounted. It renders nothing. */
export function AppWork({ userId, books }: { userId: string | null; books: readonly BookRecord[] }) {
  useStudySync()
  useServerLink(userId)
  useReadingSync()
  useAfarinSync()
  useExamReportNotices(userId)
  useDuelRequests(userId)
  useTappedDuelAnswers(userId)
  useNewDay()

  // `void` drops the promise, because React takes what an effect returns for its cleanup function.
  useEffect(() => void saveSpareTasks(), [])

  useEffect(() => {
    // The first flush doesn't wait for an `online` event, which the browser fires only when a lost
    // connection returns.
    void flushMarksOutbox()
    window.addEventListener('online', flushMarksOutbox)
    return () => window.removeEventListener('online', flushMarksOutbox)
  }, [])

  useEffect(() => {
    // An empty list is skipped, so neither of these calls ever gets one.
    if (!books.length) return
    syncBookStatuses(books)
    saveCollections(books)
  }, [books])

  useEffect(() => {
    if (!userId) return
    // The owner is set before the pull starts, and both steps run again when another user signs
    // in.
    setShelfOwner(userId)
    void pullShelf()
  }, [userId])

  useEffect(() => {
    takeReaderCrash().then(crash => {
      if (!crash) return
      // The tag goes first, so that it is already in place when the event is tracked.
      setTelemetryTag('reader_crash', crash.light ? 'light' : 'full')
      trackImportantEvent(crash.light ? 'reader_crashed_light' : 'reader_crashed')
    })
  }, [])
  return null
}
