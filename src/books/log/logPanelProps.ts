import type { BookChapter } from '../progress/bookChapters'
import type { PageNumbering } from '../progress/pageNumbering'
import type { LogDraft, PageCounter } from './readingLog'

/** What each of the reading log's two tabs is given. */
export interface LogPanelProps {
  chapters: readonly BookChapter[]
  chapter: BookChapter
  numbering: PageNumbering
  count: PageCounter
  draft: LogDraft
  onChange: (changes: Partial<LogDraft>) => void
  onChapter: (chapter: BookChapter) => void
}
