import { blankCustomSection, blankCustomSitting } from '../customExam'
import type { CustomExam, CustomExamSection, CustomExamSitting } from '../data/examRecords'

// New sittings and sections have no id. While they are edited each gets a key, so that a row keeps its own state when
// one above it is removed.

export type EditedSection = CustomExamSection & { key: number }
export type EditedSitting = Omit<CustomExamSitting, 'sections'> & { key: number; sections: EditedSection[] }
type EditedExam = Omit<CustomExam, 'sittings'> & { sittings: EditedSitting[] }

let lastKey = 0
const withKey = <Row extends object>(row: Row) => ({ ...row, key: ++lastKey })

const editSitting = (sitting: CustomExamSitting): EditedSitting =>
  withKey({ ...sitting, sections: sitting.sections.map(withKey) })

export const editExam = (exam: CustomExam): EditedExam => ({ ...exam, sittings: exam.sittings.map(editSitting) })

export const newSection = (): EditedSection => withKey(blankCustomSection())

/** A further sitting is likely to be on the last day of the exam, or after it. */
export function newSitting(sittings: readonly EditedSitting[], today: string) {
  const lastDay = [today, ...sittings.map(({ day }) => day)].sort().at(-1)!
  return editSitting(blankCustomSitting(lastDay))
}

function withoutKey<Row extends { key: number }>({ key: _key, ...row }: Row) {
  return row
}

export const finishEdit = (exam: EditedExam): CustomExam => ({
  ...exam,
  sittings: exam.sittings.map(sitting => ({ ...withoutKey(sitting), sections: sitting.sections.map(withoutKey) })),
})
