import { queueOutboxEvent } from '../data/device/studyDatabase'
import { makeOutboxEvent } from '../data/records/outboxEvent'
import { flushStudyOutbox } from '../data/sync/sendOutbox'

export interface ReadingUnit {
  bookRef: string
  goftarKey: string
  label: string
  /** Pages that the app itself saw being read. */
  autoPages: number
  totalPages: number
}

/** Tells the server that the student has read a lesson to its end. False when the device did not keep the event. */
export async function queueReadingComplete(unit: ReadingUnit): Promise<boolean> {
  const { bookRef, goftarKey, label, autoPages, totalPages } = unit
  const entityId = `reading:${bookRef}:${goftarKey}`.slice(0, 64).padEnd(8, '-')
  const payload = {
    book_ref: bookRef,
    goftar_key: goftarKey.slice(0, 96),
    label: label.slice(0, 120),
    auto_pages: autoPages,
    total_pages: totalPages,
  }
  const isQueued = await queueOutboxEvent(makeOutboxEvent('reading.complete', entityId, payload))
  if (isQueued) void flushStudyOutbox()
  return isQueued
}
