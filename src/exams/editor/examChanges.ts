import { isSame } from '@/study/data/records/unchanged'
import { withLeftChanges } from '@/study/planner/data/unsavedForms'
import { normaliseCustomExam } from '../customExam'
import type { CustomExam, CustomExamSitting } from '../data/examRecords'

/** Something as a form was opened with it, and as the student left it. */
interface Edited<Form> {
  opened: Form
  left: Form
}

/** Returns the exam as it is `now` with the student's changes. Another device may have changed it since the form opened. */
export const withExamChanges = <Exam extends CustomExam>(now: Exam, { opened, left }: Edited<Exam>): Exam => ({
  ...withLeftChanges(now, { opened, left }),
  sittings: mergeRows(now.sittings, { opened: opened.sittings, left: left.sittings }, withSittingChanges),
})

/** Returns what has to be saved so that the stored exam gets only the student's changes. */
export const changedExam = (stored: CustomExam, opened: CustomExam, left: CustomExam) => {
  const [now, before] = [stored, opened].map(normaliseCustomExam)
  return normaliseCustomExam(withExamChanges(now!, { opened: before!, left }))
}

const withSittingChanges = (now: CustomExamSitting, { opened, left }: Edited<CustomExamSitting>) => ({
  ...withLeftChanges(now, { opened, left }),
  // The fields of a section depend on each other, so it counts as a whole.
  sections: mergeRows(now.sections, { opened: opened.sections, left: left.sections }, (section, edited) =>
    isSame(edited.opened, edited.left) ? section : edited.left,
  ),
})

function mergeRows<Row extends { id?: string | null }>(
  now: Row[],
  { opened, left }: Edited<Row[]>,
  merge: (now: Row, edited: Edited<Row>) => Row,
): Row[] {
  if (isSame(opened, left)) return now
  const find = (rows: Row[], { id }: Row) => (id ? rows.find(row => row.id === id) : undefined)
  const added = now.filter(row => row.id && !find(opened, row))
  const kept = left.flatMap(row => {
    const [before, current] = [find(opened, row), find(now, row)]
    if (before && current) return merge(current, { opened: before, left: row })
    // Another device has removed it, or an earlier save has stored it and only the answer was lost.
    const isSettled = before ? isSame(before, row) : added.some(other => contentOf(other) === contentOf(row))
    return isSettled ? [] : row
  })
  return [...kept, ...added]
}

/** The server gives ids to new rows, and names their books. */
const contentOf = (row: object) =>
  JSON.stringify(row, (key, value) => (key === 'id' || key === 'book_name' ? undefined : (value ?? undefined)))
