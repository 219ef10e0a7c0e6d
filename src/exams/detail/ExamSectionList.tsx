/*
 * Renders a titled group of exam sections and gives each row its colour, book, planned pieces and
 * handlers bound to that section. A handler that the parent leaves out stays undefined, and the
 * row then hides or disables what depends on it. Logging doesn't go through the parent: it puts a
 * request into a shared store.
 */
import type { BookRecord } from '@/core/nav/bookRecord'
import type { ExamSection } from '../data/examRecords'
import { useExamSubjectColor } from '../examSubjectColor'
import { useExamLogRequest } from '../log/examLogRequest'
import { ExamSectionRow } from './ExamSectionRow'
import type { PlannedPieces } from './sittingView'

interface ExamSectionListProps {
  title: string
  sections: readonly ExamSection[]
  books: readonly BookRecord[]
  planned: PlannedPieces
  /** The section that is being marked as read. */
  busyId?: string | null
  onMark?: (section: ExamSection) => void
  onAsk?: (section: ExamSection) => void
  onPlan?: (section: ExamSection) => void
}

export function ExamSectionList(props: ExamSectionListProps) {
  const { title, sections, books, planned, busyId, onMark, onAsk, onPlan } = props
  const colorOf = useExamSubjectColor()
  if (!sections.length) return null
  return (
    <section aria-label={title} className="flex flex-col gap-2.5">
      <h3 className="font-extrabold text-[13.5px] text-mut">{title}</h3>
      {sections.map(section => {
        const color = colorOf(section.subject, section.book_name)
        // A null or unknown book_ref finds nothing here, and the row then gets the cover made by
        // unknownBook.
        const book = books.find(({ id }) => id === section.book_ref)
        // The reading log needs the book itself. Without it, the section can only be marked as a whole.
        const canLog = section.book_ref !== null && (book !== undefined || !books.length)
        // An empty books list doesn't block logging, as long as the section has a book_ref. Once
        // the list has entries, the ref must be among them.
        return (
          <ExamSectionRow
            key={section.id}
            section={section}
            color={color}
            book={book ?? unknownBook(section, color)}
            busy={section.id === busyId}
            planned={planned.get(section.id) ?? []}
            onLog={canLog ? () => requestLog(section) : undefined}
            onMark={onMark && (() => onMark(section))}
            onAsk={onAsk && (() => onAsk(section))}
            onPlan={onPlan && (() => onPlan(section))}
          />
        )
      })}
    </section>
  )
}

/**
 * The assertion on book_ref holds because a row gets this handler only after canLog has ruled out
 * null. The topic ids are copied, so the request doesn't share its array with the section.
 */
const requestLog = ({ book_ref, topic_ids, subject }: ExamSection) =>
  useExamLogRequest.setState({ request: { bookRef: book_ref!, topicIds: [...topic_ids], subject } })

/** A book that the library doesn't have still gets a cover, made from its subject. */
const unknownBook = ({ subject, book_name }: ExamSection, color: string): BookRecord => ({
  id: `exam-${subject}`,
  title: book_name ?? subject,
  shortTitle: subject,
  titleLatin: '',
  author: '',
  category: 'بیرون از ولمور',
  progress: 0,
  palette: [color, color, '#10151c'],
  sigil: '📘',
  pages: 120,
  chapters: 0,
  rating: 0,
  resources: { notes: 0, audio: 0, video: 0, pdf: 0 },
  streak: 0,
})
