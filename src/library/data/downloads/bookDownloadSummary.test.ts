/*
 * Checks how the saved entries of two files combine into one summary for book 1; toMatchObject
 * leaves the fields that a row doesn't name unchecked.
 */
import { expect, test } from 'vitest'
import type { OfflineFileEntry } from '../offlineFiles'
import { makeBook, makeFile } from '../testBooks'
import { bookDownloadSummary } from './bookDownloadSummary'

const { resources } = makeBook({ id: 1, resources: [makeFile('a', { page_count: 90 }), makeFile('b')] })
const copy = (bookId: number, versionId = 'catalog:1') => ({ bookIds: [bookId], versionId }) as OfflineFileEntry

// The first page count is null because one unknown count voids the sum, whatever file a's 90 pages
// add.
test.each([
  ['nothing', {}, { downloaded: false, removable: false, byteSize: 8, pageCount: null }],
  ['one volume, through another book', { a: copy(2) }, { downloaded: false, removable: false }],
  ['both volumes', { a: copy(2), b: copy(1) }, { downloaded: true, removable: true, stale: false }],
  ['an older edition', { a: copy(1), b: copy(1, 'catalog:0') }, { downloaded: true, stale: true }],
])('the device has %s of a book', (_, saved, summary) => {
  expect(bookDownloadSummary(resources, saved, 1)).toMatchObject(summary)
})
