import type { OnboardingCatalog } from '../catalog'
import {
  applyPathChoice,
  autoPickSoleMajor,
  type EducationPath,
  emptyPath,
  type PathStep,
  schoolLevels,
} from '../educationPath'
import { locateMajor } from '../majors'

/** The path behind a student's grade and major, as far as the catalogue still knows them. */
export function pathOfStudent(
  catalog: OnboardingCatalog,
  gradeId: number | null,
  majorId: number | null,
): EducationPath {
  const level = schoolLevels(catalog).find(({ grades }) => grades.some(grade => grade.id === gradeId))
  if (!level) return emptyPath
  const place = level.needsMajor ? locateMajor(catalog, majorId) : null
  return { ...emptyPath, ...place, levelId: level.id, majorId: place && majorId, gradeId }
}

/** A choice that changes nothing keeps the later answers. */
export function editPath(
  catalog: OnboardingCatalog,
  path: EducationPath,
  step: PathStep,
  patch: Partial<EducationPath>,
): EducationPath {
  const isSame = Object.entries(patch).every(([id, value]) => path[id as keyof EducationPath] === value)
  return isSame ? path : autoPickSoleMajor(catalog, applyPathChoice(path, step, patch))
}
