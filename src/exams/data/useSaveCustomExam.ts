import { useRef } from 'react'
import { ApiError } from '@/core/api/apiError'
import { isCustomExam } from '../followedExams'
import { fetchMyExams, saveCustomExam } from './examApi'
import { useMyExams, useMyExamsMutation } from './examQueries'
import type { CustomExam, MyExam, MyExamList } from './examRecords'

interface FailedTries {
  /** The student's exams before the first try. */
  before: MyExamList | undefined
  sent: CustomExam[]
}

/**
 * Saves an own exam. If the answer to a new one is lost, the server may have stored it all the same. So the next try looks
 * for it first and changes it. Otherwise the student would get the exam twice.
 */
export function useSaveCustomExam() {
  const mine = useMyExams().data
  const failed = useRef<FailedTries>(null)
  const { mutateAsync, isPending, isError } = useMyExamsMutation(async (exam: CustomExam) => {
    const changed = exam.id && (await changeExam(exam))
    if (changed) return changed
    const stored = failed.current && (await findStored(failed.current))
    return saveCustomExam({ ...exam, id: stored?.program.id })
  })

  /** Resolves to the exam's programme id, or to null if it can't be told from the answer. */
  function save(exam: CustomExam): Promise<string | null> {
    const before = failed.current ? failed.current.before : mine
    return mutateAsync(exam).then(
      answer => savedExamId(exam, answer, before),
      error => {
        failed.current = { before, sent: [...(failed.current?.sent ?? []), exam] }
        throw error
      },
    )
  }
  return { save, isPending, isError }
}

/** Resolves to null if the exam has been removed on another device. It is then saved as a new one. */
const changeExam = (exam: CustomExam) =>
  saveCustomExam(exam).catch(error => {
    if (error instanceof ApiError && error.status === 404) return null
    throw error
  })

const findStored = async ({ before, sent }: FailedTries) =>
  addedExams(await fetchMyExams(), before).find(added => sent.some(other => isSameExam(other, added)))

const daysOf = ({ sittings }: CustomExam | MyExam) => sittings.map(({ day }) => day).join()

/** Another device may have added an exam of the same name, which must not be overwritten. */
const isSameExam = (sent: CustomExam, added: MyExam) =>
  sent.title === added.program.title && daysOf(sent) === daysOf(added)

function addedExams({ exams }: MyExamList, before: MyExamList | undefined) {
  const known = before?.exams.map(({ program }) => program.id)
  return known ? exams.filter(exam => isCustomExam(exam) && !known.includes(exam.program.id)) : []
}

/**
 * Finds the saved exam in the server's answer. A new exam is the own exam that was not in the list before; its title
 * alone could be that of an older one.
 */
export function savedExamId({ id, title }: CustomExam, answer: MyExamList, before: MyExamList | undefined) {
  if (id && answer.exams.some(({ program }) => program.id === id)) return id
  const added = addedExams(answer, before)
  const isSameTitle = ({ program }: MyExam) => program.title === title.trim()
  const saved = added.find(isSameTitle) ?? added[0] ?? answer.exams.filter(isCustomExam).find(isSameTitle)
  return saved?.program.id ?? null
}
