import { useEffect, useEffectEvent } from 'react'
import { markResourceSeen } from '@/books/store/resourceMarks'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { createResourceOpener } from '../../data/downloads/resourceOpener'
import type { HandoutEntry } from '../../data/libraryRecords'
import { getSavedFile, needsFreshHtml } from '../../data/offlineFiles'
import { useHandoutSheetStore } from '../handoutSheet'
import { HandoutSheet } from './HandoutSheet'

interface HandoutSheetHostProps {
  books: readonly BookRecord[]
  onRead: (book: BookRecord, resourceId: string) => void
  onGetVelmor: () => void
  layer: number
}

const { open, close, doneReading } = useHandoutSheetStore.getState()
const opener = createResourceOpener()
const { useResourceOpener } = opener

// A download ends when its handout leaves the sheet, whether the sheet was closed or a link replaced it. Otherwise the
// reader would open later by itself.
useHandoutSheetStore.subscribe((now, before) => {
  if (before.entry && now.entry?.resource.id !== before.entry.resource.id) opener.cancel()
})

/** Shows the handout sheet for every screen, and opens handouts in the reader once their file is on the device. */
export function HandoutSheetHost({ books, onRead, onGetVelmor, layer }: HandoutSheetHostProps) {
  const openerState = useResourceOpener()
  const showInReader = useLatestCallback((entry: HandoutEntry) => {
    const book = books.find(known => known.entityId === entry.book_id) ?? books.find(({ id }) => id === entry.book_ref)
    if (!book) return
    close()
    markResourceSeen(book.id, entry.resource.id)
    onRead(book, entry.resource.id)
  })
  const read = (entry: HandoutEntry) => void opener.open(entry.resource, entry.book_id, () => showInReader(entry))

  const reading = useHandoutSheetStore(sheet => sheet.reading)
  const takeRequest = useEffectEvent(async (entry: HandoutEntry) => {
    doneReading()
    const saved = await getSavedFile(entry.resource.id)
    if (!saved || needsFreshHtml(saved, entry.resource)) open(entry)
    read(entry)
  })
  useEffect(() => {
    if (reading) void takeRequest(reading)
  }, [reading])

  return <HandoutSheet books={books} layer={layer} opener={openerState} onRead={read} onGetVelmor={onGetVelmor} />
}
