import { onboardingCatalog as catalog } from '@server/onboarding/catalog'
import { expect, test } from 'vitest'
import {
  applyPathChoice,
  autoPickSoleMajor,
  choosableMajors,
  type EducationPath,
  emptyPath,
  nextPathStep,
  type OnboardingStep,
  type PathStep,
  pathCrumbs,
  pathSteps,
  schoolLevels,
} from './educationPath'
import { missingStep } from './flow/useOnboardingStep'

const path = (ids: Partial<EducationPath>) => ({ ...emptyPath, ...ids })
const mechanic = { levelId: 3, branchId: 2, fieldId: 21, groupId: 212 }
const health = { levelId: 3, branchId: 2, fieldId: 22, groupId: 221 }

test.each<[string, Partial<EducationPath>, PathStep[]]>([
  ['nothing chosen', {}, ['level']],
  ['a level without majors', { levelId: 2 }, ['level', 'grade']],
  ['a level with majors', { levelId: 3 }, ['level', 'branch', 'major', 'grade']],
  ['a branch with fields', { levelId: 3, branchId: 2 }, ['level', 'branch', 'fieldGroup', 'major', 'grade']],
  ['a branch with a sole major', { levelId: 3, branchId: 4 }, ['level', 'branch', 'grade']],
  ['a group with a sole major', health, ['level', 'branch', 'fieldGroup', 'grade']],
])('with %s the questions are those that have more than one answer', (_, ids, steps) => {
  expect(pathSteps(catalog, path(ids))).toEqual(steps)
})

test('a choice clears what followed it, picks a sole major and leads on', () => {
  const chosen = path({ ...mechanic, majorId: 321, gradeId: 111 })
  expect(applyPathChoice(chosen, 'level', { levelId: 3 })).toEqual(path({ levelId: 3 }))

  const sole = autoPickSoleMajor(catalog, applyPathChoice(chosen, 'branch', { branchId: 4 }))
  expect(sole).toEqual(path({ levelId: 3, branchId: 4, majorId: 304 }))
  expect(nextPathStep(catalog, sole, 'branch')).toBe('grade')
  expect(nextPathStep(catalog, sole, 'grade')).toBe('books')
  expect(autoPickSoleMajor(catalog, path(mechanic)).majorId).toBeNull()
  expect(choosableMajors(catalog, path(mechanic))).toHaveLength(8)
})

test('the crumbs tell what was chosen before, also what was picked without asking', () => {
  const labels = (ids: Partial<EducationPath>, step: PathStep) =>
    pathCrumbs(catalog, path(ids), step).map(crumb => crumb.label)
  expect(labels({ ...mechanic, majorId: 321 }, 'major')).toEqual(['متوسطه دوم', 'فنی و حرفه‌ای', 'صنعت', 'مکانیک'])
  expect(labels({ levelId: 3, branchId: 4, majorId: 304 }, 'grade')).toEqual([
    'متوسطه دوم',
    'معارف',
    'علوم و معارف اسلامی',
  ])
  // The group is named like its field.
  expect(labels({ levelId: 3, branchId: 2, fieldId: 24, groupId: 241 }, 'major')).toEqual([
    'متوسطه دوم',
    'فنی و حرفه‌ای',
    'هنر',
  ])
})

test('levels come in order, and an unknown one has a name too', () => {
  const { school } = catalog
  const nursery = { id: 1, number: 0, display_name: 'پیش', grade_level_id: 9, requires_major: false }
  const levels = schoolLevels({ ...catalog, school: { ...school, grades: [nursery, ...school.grades.toReversed()] } })
  expect(levels.map(level => level.label)).toEqual(['ابتدایی', 'متوسطه اول', 'متوسطه دوم', 'دورهٔ 9'])
  expect(levels[1]).toMatchObject({ range: 'پایهٔ هفتم تا نهم', needsMajor: false })
})

const named = { firstName: 'رها', lastName: 'یوسفی', gender: 'girl', returnTo: '/' } as const

test.each<[PathStep | 'books', object, OnboardingStep | null]>([
  ['grade', { firstName: '' }, 'name'],
  ['level', { gender: null }, 'avatar'],
  ['level', {}, null],
  ['books', { ...mechanic, majorId: 321 }, 'grade'],
  ['books', { levelId: 2, gradeId: 107 }, null],
  ['grade', { levelId: 3 }, 'branch'],
  // Questions that this student is not asked.
  ['fieldGroup', { levelId: 3, branchId: 1 }, 'major'],
  ['major', { levelId: 3, branchId: 4, majorId: 304, gradeId: 110 }, 'grade'],
])('the page of %s with %j sends the student to %s', (step, draft, missing) => {
  expect(missingStep(catalog, { ...named, ...emptyPath, ...draft }, step)).toBe(missing)
})
