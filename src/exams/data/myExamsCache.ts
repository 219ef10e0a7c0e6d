import { readStored, readText, writeStored } from '@/core/storage/localStore'
import { type MyExamList, myExamListSchema, myExamSchema, toMyExamList } from './examRecords'

// The device keeps the last list of exams, so that the screens have it at once and without a network.

const listKey = 'velmor.exams.mine.v2'
/** Earlier versions of the app stored one exam, or null, under this key. */
const singleExamKey = 'velmor.exams.mine.v1'

/** A stored value that doesn't fit the records counts as nothing stored. */
export function readMyExamsCache(): MyExamList | undefined {
  if (readText(listKey) !== null) return readStored(listKey, myExamListSchema) ?? undefined
  if (readText(singleExamKey) === null) return undefined
  const singleExam = myExamSchema.nullable().transform(exam => toMyExamList({ exam }))
  return readStored(singleExamKey, singleExam) ?? undefined
}

export const writeMyExamsCache = (list: MyExamList) => void writeStored(listKey, list)
