import type { z } from 'zod'
import { isSame } from '@/study/data/records/unchanged'
import { dropForm, type StartedForm, startForm } from '@/study/planner/data/unsavedForms'
import { normaliseCustomExam } from '../customExam'
import { type CustomExam, customExamSchema, type MyExamList } from '../data/examRecords'
import { examTriesSchema, findStored } from '../data/useSaveCustomExam'
import { withExamChanges } from './examChanges'

const examFormSchema = customExamSchema.extend({ tries: examTriesSchema.nullable() })
type ExamForm = z.output<typeof examFormSchema>

/** The name of the form of an exam that the tutor proposes. */
export const proposalName = ({ title, sittings }: CustomExam) => `proposal ${title} ${sittings.map(({ day }) => day)}`

/** Begins the form of an own exam, or continues it if the student left it before it was saved. */
export function startExam(name: string, exam: CustomExam, mine: MyExamList | undefined): StartedForm<ExamForm> {
  const started = startForm(name, examFormSchema, { ...exam, tries: null }, (now, { opened, left }) =>
    withExamChanges(now, { opened, sent: left.tries?.sent ?? [], left }),
  )
  // A proposal would only be offered again, and a second save has to find the exam that the first one has stored.
  if (exam.title || !mine || !isSaved(started.form, mine)) return started
  dropForm(started.key)
  return startExam(name, exam, mine)
}

/** The server may have stored the exam although its answer never came. */
function isSaved({ tries, ...exam }: ExamForm, mine: MyExamList) {
  return tries !== null && findStored(mine, tries) !== undefined && isSame(normaliseCustomExam(exam), tries.sent.at(-1))
}
