/*
 * Checks the size texts and the wording of the download button, with Persian digits as they are
 * shown. The button cases build a real summary from made files and a map of saved versions, so
 * they also cover how volumes are counted as saved or stale.
 */
import { expect, test } from 'vitest'
import { bookDownloadSummary } from '@/library/data/downloads/bookDownloadSummary'
import type { OfflineFileEntry } from '@/library/data/offlineFiles'
import { makeBook, makeFile } from '@/library/data/testBooks'
import { idleHeroState } from '../page/heroState'
import { downloadButtonText, formatFileSize, formatMegabytes } from './fileTexts'

const megabyte = 1_048_576

test.each([
  [0, null],
  [300, '۱ کیلوبایت'],
  [megabyte - 1, '۱۰۲۴ کیلوبایت'],
  [megabyte, '۱ مگابایت'],
  [2.5 * megabyte, '۲٫۵ مگابایت'],
  [10.4 * megabyte, '۱۰ مگابایت'],
])('a file of %d bytes is %s', (bytes, text) => expect(formatFileSize(bytes)).toBe(text))

// 7000 bytes are under 0.01 megabytes and would round to 0.0, so the smallest shown size steps in.
test('a small file is not said to have no size', () => expect(formatMegabytes(7000)).toBe('۰.۱ مگابایت'))

test.each([
  [[1, 2, 4], {}, 'دانلود همهٔ جلدها، ۷.۰ مگابایت'],
  [[1, 2, 4], { v0: 'new' }, 'دانلود جلدهای باقی‌مانده، ۶.۰ مگابایت'],
  [[1, null, 4], { v0: 'new' }, 'دانلود جلدهای باقی‌مانده'],
  [[1], { v0: 'old' }, 'به‌روزرسانی نسخهٔ آفلاین'],
  [[1], {}, 'دانلود برای آفلاین'],
])('volumes of %j megabytes with %j saved offer what is left to fetch', (sizes, versions, text) => {
  // A null size stays null, which leaves the total out.
  const resources = sizes.map((size, index) =>
    makeFile(`v${index}`, { version_id: 'new', byte_size: size && size * megabyte }),
  )
  const files = makeBook({ id: 1, resources }).resources
  const saved = Object.entries(versions).map(([id, versionId]) => [id, { versionId, bookIds: [1] } as OfflineFileEntry])
  expect(downloadButtonText(bookDownloadSummary(files, Object.fromEntries(saved), 1)!, idleHeroState)).toBe(text)
})
