import { useSession } from '@/auth/session/sessionQuery'
import { joinParts } from '@/core/format/lines'
import type { User } from '@/core/session/records'
import { type OnboardingCatalog, useOnboardingCatalog } from './catalog'
import { findBranch, findMajor, locateMajor } from './majors'
import { placementForGrade, type StudentPlacement } from './placement'

/** The signed-in student's place in the school system, and the names of majors and branches. */
export function useStudentPlacement() {
  const { data: catalog } = useOnboardingCatalog()
  const user = useSession().data?.user
  return {
    student: catalog && user ? placeStudent(catalog, user) : null,
    majorName: (id: number) => catalog && findMajor(catalog, id)?.display_name,
    branchName: (id: number) => catalog && findBranch(catalog, id)?.display_name,
  }
}

export function placeStudent(
  catalog: OnboardingCatalog,
  { grade_id, major_id }: Pick<User, 'grade_id' | 'major_id'>,
): { placement: StudentPlacement; label: string } | null {
  const { branchId = null, groupId = null } = locateMajor(catalog, major_id) ?? {}
  const placement = placementForGrade(catalog, { branchId, groupId, majorId: major_id }, grade_id)
  if (!placement) return null
  const grade = catalog.school.grades.find(grade => grade.id === grade_id)
  const names = [grade?.display_name, findMajor(catalog, major_id)?.display_name]
  return { placement, label: joinParts(names, ' • ') }
}
