/*
 * Groups grades into school stages and counts what the explore rows hold in each grade.
 * `summarizeGrades` reduces the rows to `GradeInfo` entries, and `stagesWithGrades` spreads those
 * over the stages. Rows without a grade go under the key 'other', which is part of no stage.
 */
import { gradeLabel } from '@/books/store/bookLookup'
import type { GradeKey } from '../libraryTab'
import type { ExploreRow } from './exploreRows'

export interface GradeInfo {
  key: GradeKey
  books: number
  handouts: number
  mine: boolean
}

/**
 * The order matters: `stageOf` takes the first stage whose `from` the grade reaches, so 9 misses
 * 10 and lands in 'middle'. Listed lowest first, every grade from 1 up would be 'primary'.
 */
const stages = [
  { key: 'high', label: 'دبیرستان', range: 'دهم تا دوازدهم', from: 10, to: 12 },
  { key: 'middle', label: 'متوسطهٔ اول', range: 'هفتم تا نهم', from: 7, to: 9 },
  { key: 'primary', label: 'دبستان', range: 'اول تا ششم', from: 1, to: 6 },
] as const

export type StageKey = (typeof stages)[number]['key']

const stageOf = (grade: number): StageKey => stages.find(stage => grade >= stage.from)?.key ?? 'primary'

export const isInStage = (grade: GradeKey, stage: StageKey) => grade !== 'other' && stageOf(grade) === stage

export const stageLabelOf = (grade: GradeKey) => stages.find(stage => isInStage(grade, stage.key))?.label

export const stagesWithGrades = (infos: readonly GradeInfo[]) =>
  stages
    .map(stage => ({ ...stage, grades: infos.filter(info => isInStage(info.key, stage.key)) }))
    .filter(stage => stage.grades.length > 0)

export const gradeKeyLabel = (grade: GradeKey) => (grade === 'other' ? 'کتاب‌های دیگر' : gradeLabel(grade))

export const gradeKeyOf = (row: ExploreRow): GradeKey => row.grade ?? 'other'

/** Counts what each grade holds. The highest grade comes first, and the books without a grade come last. */
export function summarizeGrades(rows: readonly ExploreRow[]): GradeInfo[] {
  // Null counts as -1 so that it sorts last.
  const grades = [...new Set(rows.map(row => row.grade))].sort((a, b) => (b ?? -1) - (a ?? -1))
  return grades.map(grade => {
    // A book can stand in several rows of a grade, so ids are gathered in a set before counting.
    const ofGrade = rows.filter(row => row.grade === grade)
    return {
      key: grade ?? 'other',
      books: new Set(ofGrade.flatMap(row => row.books.map(book => book.id))).size,
      handouts: new Set(ofGrade.flatMap(row => row.handouts.map(entry => entry.resource.id))).size,
      mine: ofGrade.some(row => row.mine),
    }
  })
}
