import { onboardingCatalog as catalog } from '@server/onboarding/catalog'
import { expect, test } from 'vitest'
import { emptyPath } from '../educationPath'
import { placeStudent } from '../useStudentPlacement'
import { editPath, pathOfStudent } from './educationPathEdit'

test.each([
  ['a major of a group', 111, 311, { levelId: 3, branchId: 2, fieldId: 21, groupId: 211, majorId: 311, gradeId: 111 }],
  ['a grade without majors', 107, 302, { levelId: 2, gradeId: 107 }],
  ['a major that is gone', 111, 9999, { levelId: 3, gradeId: 111 }],
  ['a grade that is gone', 999, 302, {}],
])('the editor begins with %s', (_, gradeId, majorId, path) => {
  expect(pathOfStudent(catalog, gradeId, majorId)).toEqual({ ...emptyPath, ...path })
})

test('choosing the same again keeps the later answers, choosing another clears them', () => {
  const path = pathOfStudent(catalog, 111, 302)
  expect(editPath(catalog, path, 'branch', { branchId: 1 })).toBe(path)
  expect(editPath(catalog, path, 'branch', { branchId: 2 })).toEqual({ ...emptyPath, levelId: 3, branchId: 2 })
})

test('a student is placed by grade and major, also when the major is gone', () => {
  expect(placeStudent(catalog, { grade_id: 111, major_id: 311 })).toEqual({
    placement: { gradeId: 111, gradeNumber: 11, branchId: 2, groupId: 211, majorId: 311 },
    label: 'یازدهم • شبکه و نرم‌افزار رایانه',
  })
  expect(placeStudent(catalog, { grade_id: 111, major_id: 9999 })).toMatchObject({
    placement: { branchId: null, groupId: null },
    label: 'یازدهم',
  })
  expect(placeStudent(catalog, { grade_id: null, major_id: null })).toBeNull()
})
