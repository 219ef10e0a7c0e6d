import { isSame } from '@/study/data/records/unchanged'
import { withLeftChanges } from '@/study/planner/data/unsavedForms'
import { normaliseCustomExam, normaliseSection, normaliseSitting } from '../customExam'
import type { CustomExam, CustomExamSection, CustomExamSitting } from '../data/examRecords'

type ExamRow = CustomExamSitting | CustomExamSection

/** Something as a form was opened with it, and as the student left it. */
interface Edited<Form, Sent = Form> {
  opened: Form
  /** As the student has sent it before, without an answer. The server may have stored it all the same. */
  sent: readonly Sent[]
  left: Form
}

/** Returns the exam as it is `now` with the student's changes. Another device may have changed it since the form opened. */
export function withExamChanges<Exam extends CustomExam>(now: Exam, edited: Edited<Exam, CustomExam>): Exam {
  const { opened, sent, left } = edited
  const sittings = { opened: opened.sittings, sent: sent.map(exam => exam.sittings), left: left.sittings }
  return { ...withFieldChanges(now, edited), sittings: mergeRows(now.sittings, sittings, withSittingChanges) }
}

/** Returns what has to be saved so that the stored exam gets only the student's changes. */
export const changedExam = (stored: CustomExam, { opened, sent, left }: Edited<CustomExam>) => {
  const [now, before] = [stored, opened].map(normaliseCustomExam)
  return normaliseCustomExam(withExamChanges(now!, { opened: before!, sent, left }))
}

function withSittingChanges(now: CustomExamSitting, edited: Edited<CustomExamSitting>) {
  const { opened, sent, left } = edited
  const sections = { opened: opened.sections, sent: sent.map(sitting => sitting.sections), left: left.sections }
  return {
    ...withFieldChanges(now, edited),
    // The fields of a section depend on each other, so it counts as a whole.
    sections: mergeRows(now.sections, sections, (section, { opened, sent, left }) =>
      isSame(opened, left) && !sent.some(other => hasSameContent(other, section)) ? section : left,
    ),
  }
}

/** A value that an unanswered save has stored is the student's own, so it doesn't stay if she has changed it back. */
function withFieldChanges<Form extends object>(now: Form, { opened, sent, left }: Edited<Form, object>): Form {
  const isSent = ([field, value]: [string, unknown]) => sent.some(form => isSame(Object(form)[field], value))
  const stored = Object.fromEntries(Object.entries(now).filter(isSent))
  return withLeftChanges(now, { opened: { ...opened, ...stored }, left })
}

function mergeRows<Row extends ExamRow>(
  now: Row[],
  { opened, sent, left }: Edited<Row[]>,
  merge: (now: Row, edited: Edited<Row>) => Row,
): Row[] {
  if (!sent.length && isSame(opened, left)) return now
  const find = (rows: Row[], { id }: Row) => (id ? rows.find(row => row.id === id) : undefined)
  const added = now.filter(row => row.id && !find(opened, row))
  // An unanswered save has added these. The student may have changed or removed them since.
  const own = added.filter(row => sent.flat().some(other => !other.id && hasSameContent(other, row)))
  // Of these each stands for one row of the form. Two devices may have added the same one.
  const free = [...added]
  const kept = left.flatMap(row => {
    const [before, current] = [find(opened, row), find(now, row)]
    if (before && current) {
      return merge(current, { opened: before, sent: sent.flatMap(rows => find(rows, row) ?? []), left: row })
    }
    const isRemovedElsewhere = before && isSame(before, row) && sent.every(rows => find(rows, row))
    if (isRemovedElsewhere) return []
    const place = free.findIndex(other => hasSameContent(other, row))
    return place < 0 ? row : free.splice(place, 1)
  })
  return [...kept, ...free.filter(row => !own.includes(row))]
}

/** The server gives ids to new rows and names their books, and it never gets what was left blank in the form. */
const contentOf = (row: ExamRow) =>
  JSON.stringify('sections' in row ? normaliseSitting(row) : normaliseSection(row), (key, value) =>
    key === 'id' || key === 'book_name' ? undefined : (value ?? undefined),
  )

const hasSameContent = (one: ExamRow, other: ExamRow) => contentOf(one) === contentOf(other)
