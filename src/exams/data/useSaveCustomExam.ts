import { useState } from 'react'
import { z } from 'zod'
import { ApiError } from '@/core/api/apiError'
import { texts } from '@/core/records/fields'
import { isCustomExam } from '../followedExams'
import { fetchCustomExam, fetchMyExams, saveCustomExam } from './examApi'
import { useMyExams, useMyExamsMutation } from './examQueries'
import { type CustomExam, customExamSchema, type MyExam, type MyExamList } from './examRecords'

/** The tries to save an exam of which none was answered yet. */
export const examTriesSchema = z.object({
  /** The ids of the exams that the student had before the first try. */
  known: texts.optional(),
  sent: z.array(customExamSchema),
})
export type ExamTries = z.output<typeof examTriesSchema>

/** The page may be gone before the answer comes, so a try counts from its beginning. */
export const withTry = (tries: ExamTries | null, exam: CustomExam, mine: MyExamList | undefined): ExamTries => ({
  known: tries ? tries.known : mine?.exams.map(({ program }) => program.id),
  sent: [...(tries?.sent ?? []), exam],
})

/** Returns the exam to save, from the stored one, the one in the form, and those of the tries that were not answered. */
type MergeExam = (stored: CustomExam, exam: CustomExam, sent: readonly CustomExam[]) => CustomExam

interface SavedExam {
  exam: CustomExam
  before: ExamTries | null
}

/**
 * Saves an own exam. If the answer to a new one is lost, the server may have stored it all the same. So the next try looks
 * for it first and changes it. Otherwise the student would get the exam twice. `earlier` are the tries of a form that was
 * left, which `tries` returns together with those made here. A form of a stored exam passes `merge`, because another device
 * may have changed the exam meanwhile.
 */
export function useSaveCustomExam(earlier: ExamTries | null = null, merge?: MergeExam) {
  const mine = useMyExams().data
  const [tries, setTries] = useState(earlier)
  const { mutateAsync, isPending, isError } = useMyExamsMutation(async ({ exam, before }: SavedExam) => {
    const changed = exam.id && (await changeExam(exam, before?.sent ?? [], merge))
    if (changed) return changed
    const stored = before && findStored(await fetchMyExams(), before)
    return saveCustomExam({ ...exam, id: stored?.program.id })
  })

  /** Resolves to the exam's programme id, or to null if it can't be told from the answer. */
  async function save(exam: CustomExam, before = tries): Promise<string | null> {
    const now = withTry(before, exam, mine)
    setTries(now)
    const answer = await mutateAsync({ exam, before })
    setTries(null)
    return savedExamId(exam, answer, now.known)
  }
  return { save, tries, forgetTries: () => setTries(null), isPending, isError }
}

/** Resolves to null if the exam has been removed on another device. It is then saved as a new one. */
async function changeExam(exam: CustomExam, sent: readonly CustomExam[], merge: MergeExam | undefined) {
  try {
    return await saveCustomExam(merge ? merge(await fetchCustomExam(exam.id!), exam, sent) : exam)
  } catch (error) {
    if (error instanceof ApiError && error.status === 404) return null
    throw error
  }
}

/** Returns the exam that one of the tries has stored after all. */
export const findStored = (list: MyExamList, { known, sent }: ExamTries) =>
  addedExams(list, known).find(added => sent.some(other => isSameExam(other, added)))

const daysOf = ({ sittings }: CustomExam | MyExam) => sittings.map(({ day }) => day).join()

/** Another device may have added an exam of the same name, which must not be overwritten. */
const isSameExam = (sent: CustomExam, added: MyExam) =>
  sent.title === added.program.title && daysOf(sent) === daysOf(added)

const addedExams = ({ exams }: MyExamList, known: readonly string[] | undefined) =>
  known ? exams.filter(exam => isCustomExam(exam) && !known.includes(exam.program.id)) : []

/**
 * Finds the saved exam in the server's answer. A new exam is the own exam that was not in the list before; its title
 * alone could be that of an older one.
 */
export function savedExamId({ id, title }: CustomExam, answer: MyExamList, known: readonly string[] | undefined) {
  if (id && answer.exams.some(({ program }) => program.id === id)) return id
  const added = addedExams(answer, known)
  const isSameTitle = ({ program }: MyExam) => program.title === title.trim()
  const saved = added.find(isSameTitle) ?? added[0] ?? answer.exams.filter(isCustomExam).find(isSameTitle)
  return saved?.program.id ?? null
}
