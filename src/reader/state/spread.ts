import { createEmitter } from '@/core/emitter'
import { readText, writeText } from '@/core/storage/localStore'

/** How pages are paired: `odd` shows 1–2, 3–4 and so on; `even` shows page 1 alone, then 2–3, 4–5. */
export type SpreadGrouping = 'none' | 'odd' | 'even'

/** Returns the pages that are shown together with a page, itself included. */
export function spreadPages(page: number, grouping: SpreadGrouping, total: number): number[] {
  if (grouping === 'none' || total < 2) return [page]
  if (grouping === 'even' && page <= 1) return [1]
  const startsPair = page % 2 === (grouping === 'odd' ? 1 : 0)
  const first = startsPair ? page : page - 1
  return first < total ? [first, first + 1] : [first]
}

/** Returns the page at which the next or the previous page or pair begins. */
export function turnedPage(page: number, direction: 1 | -1, grouping: SpreadGrouping, total: number) {
  const shown = spreadPages(page, grouping, total)
  if (direction > 0) return Math.min(shown.at(-1)! + 1, total)
  return spreadPages(Math.max(shown[0]! - 1, 1), grouping, total)[0]!
}

type SpreadPreference = 'auto' | 'single'

const key = 'velmor.reader.spread'
const changes = createEmitter()
let preference: SpreadPreference | undefined

/** Whether the student wants two pages side by side where they fit. It is kept in memory even if storing it fails. */
export const spreadSetting = {
  read: () => (preference ??= readText(key) === 'auto' ? 'auto' : 'single'),
  write(value: SpreadPreference) {
    preference = value
    writeText(key, value)
    changes.emit()
  },
  subscribe: changes.subscribe,
}
