import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useKeptForm } from '@/study/planner/data/unsavedForms'
import { blankCustomSitting } from '../customExam'
import type { CustomExam } from '../data/examRecords'
import { startExam } from './startedExam'

const sitting = (id: string, day: string) => ({ ...blankCustomSitting(day), id })
const examOf = (...sittings: CustomExam['sittings']): CustomExam => ({
  ...{ id: 'finals', title: 'نهایی', kind: 'final', target_percent: null },
  sittings,
})

test('a change that was left unsaved does not undo what another device has changed since', () => {
  const [first, second, third] = [sitting('a', '2027-06-01'), sitting('b', '2027-06-03'), sitting('c', '2027-06-05')]
  const started = startExam('finals', examOf(first, second, third), undefined)
  const written = { ...second, format: 'test' as const }
  renderHook(() => useKeptForm(started, { ...started.opened, sittings: [first, written] }))

  const moved = { ...first, day: '2027-06-02' }
  const added = sitting('d', '2027-06-07')
  const now = { ...examOf(moved, second, third, added), title: 'نهایی‌ها' }
  const { form, wasLeft } = startExam('finals', now, undefined)
  expect(wasLeft).toBe(true)
  expect(form).toMatchObject({ title: 'نهایی‌ها', sittings: [moved, written, added] })
})
