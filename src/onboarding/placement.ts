import type { OnboardingCatalog } from './catalog'
import type { EducationPath } from './educationPath'

/** Where a student stands in the school system; books are matched by it. */
export interface StudentPlacement {
  gradeId: number
  gradeNumber: number
  branchId: number | null
  groupId: number | null
  majorId: number | null
}

export function placementForGrade(
  { school }: OnboardingCatalog,
  { branchId, groupId, majorId }: Pick<EducationPath, 'branchId' | 'groupId' | 'majorId'>,
  gradeId: number | null,
): StudentPlacement | null {
  const grade = school.grades.find(grade => grade.id === gradeId)
  return grade ? { gradeId: grade.id, gradeNumber: grade.number, branchId, groupId, majorId } : null
}
