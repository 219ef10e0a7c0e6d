import { ReadingLogSheet } from '@/books/log/ReadingLogSheet'
import { useBookOutline } from '@/books/page/useBookOutline'
import { useBookStudyProgress } from '@/books/progress/useBookStudyProgress'
import type { BookRecord } from '@/core/nav/bookRecord'
import { type ExamLogRequest, filterChaptersByTopics } from './examLogRequest'

interface SyllabusLogProps {
  open: boolean
  request: ExamLogRequest
  book: BookRecord
  onClose: () => void
  onLogged: () => void
}

/** The reading log of a book, with only the parts that the exam covers. */
export function SyllabusLog({ open, request, book, onClose, onLogged }: SyllabusLogProps) {
  const outline = useBookOutline(book.id).chapters
  const { chapters, countOf, logReading } = useBookStudyProgress(book.id, outline, book)
  const syllabus = filterChaptersByTopics(chapters, request.topicIds)
  const start = syllabus.find(({ passes }) => !passes) ?? syllabus[0]
  if (!start) return null
  return (
    <ReadingLogSheet
      open={open}
      chapters={syllabus}
      chapterId={start.id}
      countOf={countOf}
      numbering={book}
      initialMode={request.topicIds.length ? 'goftar' : 'range'}
      subtitle={`بودجهٔ ${request.subject} — همه‌ش یا هر قسمتی که خوندی رو تیک بزن`}
      onClose={onClose}
      onLog={(...reading) => {
        logReading(...reading)
        onLogged()
      }}
    />
  )
}
