import { minutesSecondsText } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import type { SourceItem } from '../sources'

/** What a source's chip says: the place within the video, the handout or the book. */
export function sourceLabel({ kind, title, page, startMs }: SourceItem) {
  if (kind === 'video' && startMs !== null) return minutesSecondsText(startMs / 1000)
  if (kind === 'handout') return page === null ? 'جزوه' : `جزوه • ص ${toPersianDigits(page)}`
  return page === null ? title : `صفحهٔ ${toPersianDigits(page)}`
}
