import type { OnboardingCatalog, OnboardingGrade, OnboardingMajor } from './catalog'
import { findBranch, findMajor } from './majors'

// Which questions lead a student to a grade. The catalogue decides, so there is no fixed list of steps.

/** From the first question to the last: a choice clears the ids that follow its own. */
const pathIds = ['levelId', 'branchId', 'fieldId', 'groupId', 'majorId', 'gradeId'] as const
export type EducationPath = Record<(typeof pathIds)[number], number | null>

export const emptyPath: EducationPath = {
  levelId: null,
  branchId: null,
  fieldId: null,
  groupId: null,
  majorId: null,
  gradeId: null,
}

export type PathStep = 'level' | 'branch' | 'fieldGroup' | 'major' | 'grade'
export type OnboardingStep = 'name' | 'avatar' | PathStep | 'books'

/** The id that answers each step. */
const answers: Record<PathStep, keyof EducationPath> = {
  level: 'levelId',
  branch: 'branchId',
  fieldGroup: 'groupId',
  major: 'majorId',
  grade: 'gradeId',
}

export const isAnswered = (path: EducationPath, step: PathStep) => path[answers[step]] !== null

/** Picks the path's fields from a larger record. */
export const pathOf = (record: EducationPath) =>
  Object.fromEntries(pathIds.map(id => [id, record[id]])) as EducationPath

export const isSamePath = (one: EducationPath, other: EducationPath) => pathIds.every(id => one[id] === other[id])

interface SchoolLevel {
  id: number
  label: string
  range: string
  grades: OnboardingGrade[]
  needsMajor: boolean
}

const levelNames: Partial<Record<number, string>> = { 1: 'ابتدایی', 2: 'متوسطه اول', 3: 'متوسطه دوم' }

export function schoolLevels({ school }: OnboardingCatalog): SchoolLevel[] {
  const ids = [...new Set(school.grades.map(grade => grade.grade_level_id))].sort((a, b) => a - b)
  return ids.map(id => {
    const grades = school.grades.filter(grade => grade.grade_level_id === id).sort((a, b) => a.number - b.number)
    return {
      id,
      label: levelNames[id] ?? `دورهٔ ${id}`,
      range: `پایهٔ ${grades[0]!.display_name} تا ${grades.at(-1)!.display_name}`,
      grades,
      needsMajor: grades.some(grade => grade.requires_major),
    }
  })
}

export const findLevel = (catalog: OnboardingCatalog, levelId: number | null) =>
  schoolLevels(catalog).find(level => level.id === levelId)

/** The chosen field and group, as far as there are any. */
export function findGroup(catalog: OnboardingCatalog, { branchId, fieldId, groupId }: EducationPath) {
  const field = findBranch(catalog, branchId)?.fields.find(field => field.id === fieldId)
  return { field, group: field?.groups.find(group => group.id === groupId) }
}

export function choosableMajors(catalog: OnboardingCatalog, path: EducationPath): OnboardingMajor[] {
  const branch = findBranch(catalog, path.branchId)
  if (!branch?.fields.length) return branch?.majors ?? []
  return findGroup(catalog, path).group?.majors ?? []
}

/** The questions for a student on this path, in their order. */
export function pathSteps(catalog: OnboardingCatalog, path: EducationPath): PathStep[] {
  const level = findLevel(catalog, path.levelId)
  if (!level) return ['level']
  if (!level.needsMajor) return ['level', 'grade']
  const branch = findBranch(catalog, path.branchId)
  const hasSoleMajor = choosableMajors(catalog, path).length === 1
  return [
    'level',
    'branch',
    ...(branch?.fields.length ? ['fieldGroup' as const] : []),
    ...(hasSoleMajor ? [] : ['major' as const]),
    'grade',
  ]
}

export function nextPathStep(catalog: OnboardingCatalog, path: EducationPath, step: PathStep): OnboardingStep {
  const steps = pathSteps(catalog, path)
  return steps[steps.indexOf(step) + 1] ?? 'books'
}

/** Takes the answer of a step; later answers may no longer fit it. */
export function applyPathChoice(path: EducationPath, step: PathStep, patch: Partial<EducationPath>): EducationPath {
  const later = pathIds.slice(pathIds.indexOf(answers[step]) + 1)
  return { ...path, ...patch, ...Object.fromEntries(later.map(id => [id, null])) }
}

/** A student is never asked to choose from a single major. */
export function autoPickSoleMajor(catalog: OnboardingCatalog, path: EducationPath): EducationPath {
  const [sole, another] = choosableMajors(catalog, path)
  return sole && !another && path.majorId === null ? { ...path, majorId: sole.id } : path
}

export const isPathComplete = (catalog: OnboardingCatalog, path: EducationPath) =>
  pathSteps(catalog, path).every(step => isAnswered(path, step))

export interface PathCrumb {
  step: PathStep
  label: string
}

/** What was chosen before a step. */
export function pathCrumbs(catalog: OnboardingCatalog, path: EducationPath, current: PathStep): PathCrumb[] {
  const steps = pathSteps(catalog, path)
  const { field, group } = findGroup(catalog, path)
  const chosen: [PathStep, string | undefined][] = [
    ['level', findLevel(catalog, path.levelId)?.label],
    ['branch', findBranch(catalog, path.branchId)?.display_name],
    ['fieldGroup', field?.display_name],
    ['fieldGroup', group?.display_name],
    ['major', findMajor(catalog, path.majorId)?.display_name],
  ]
  const crumbs: PathCrumb[] = []
  for (const [step, label] of chosen) {
    const last = crumbs.at(-1)
    // A group may be named like its field.
    const isRepeated = last?.step === step && last.label === label
    // A sole major was picked without a step, and stays.
    if (label && !isRepeated && steps.indexOf(step) < steps.indexOf(current)) crumbs.push({ step, label })
  }
  return crumbs
}

/** A group's name where it is clear that it is a group. */
export const bareGroupName = (name: string) => name.replace(/^گروه\s+/, '')
