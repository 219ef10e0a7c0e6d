/*
 * Checks that a form left unsaved is merged with what the server holds by now. The exam as opened,
 * as sent and as left are compared with the stored one, through `changedExam` and
 * `withExamChanges` directly and through `startExam`, which picks up the form that `useKeptForm`
 * has kept under the same name.
 */
import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useKeptForm } from '@/study/planner/data/unsavedForms'
import { blankCustomSection, blankCustomSitting, normaliseCustomExam } from '../customExam'
import type { CustomExam } from '../data/examRecords'
import { changedExam, withExamChanges } from './examChanges'
import { startExam } from './startedExam'

const sitting = (id: string, day: string) => ({ ...blankCustomSitting(day), id })
const examOf = (...sittings: CustomExam['sittings']): CustomExam => ({
  ...{ id: 'finals', title: 'نهایی', kind: 'final', target_percent: null },
  sittings,
})

// The student has renamed the exam, removed a day and added one, and got no answer. Then she has taken the name and the
// removal back, and corrected the new day.
const [kept, removed, added] = [
  sitting('a', '2027-06-01'),
  sitting('b', '2027-06-03'),
  blankCustomSitting('2027-06-05'),
]
const opened = examOf(kept, removed)
/**
 * The new day has no id here, as in a first save. The merge can therefore find it in the stored
 * exam only by its content.
 */
const sent = normaliseCustomExam({ ...examOf(kept, added), title: 'ترم' })
const left = examOf(kept, removed, { ...added, day: '2027-06-06' })

test.each([
  ['has arrived', { ...sent, sittings: [sent.sittings[0]!, { ...sent.sittings[1]!, id: 'c' }] }],
  ['was lost as well', opened],
])('after a lost answer the exam becomes what its form shows, if the save %s', (name, stored) => {
  // Another device has set a target and added a day.
  const others = sitting('d', '2027-06-08')
  const now = { ...stored, target_percent: 70, sittings: [...stored.sittings, others] }
  // If the save has arrived, day `c` of 2027-06-05 must go, since the form now has 2027-06-06 in
  // its place, and the removed day `b` must come back. Day `d` was never sent, so it stays, after
  // the student's own rows.
  const expected = { ...left, target_percent: 70, sittings: [...left.sittings, others] }
  expect(changedExam(now, { opened, sent: [sent], left })).toEqual(normaliseCustomExam(expected))

  const started = startExam(name, opened, undefined)
  // `tries` carries what was sent into the next `startExam`. Without it, the stored title «ترم»
  // would pass for a change by another device.
  renderHook(() => useKeptForm(started, { ...left, tries: { sent: [sent] } }))
  expect(startExam(name, now, undefined).form).toMatchObject(expected)
})

test.each(['another device', 'a save without an answer'])('a day that %s has stored counts once', by => {
  const essay = { ...blankCustomSection(), subject: 'انشا' }
  const opened = examOf(kept)
  const now = examOf(kept, { ...added, id: 'c', sections: [{ ...essay, id: 'd' }] })
  // A phone's keyboard adds a space after the word, and the last row is still blank.
  const left = examOf(kept, { ...added, sections: [{ ...essay, subject: 'انشا ' }, blankCustomSection()] })
  // An empty list means that this form never sent the day, so its match with `c` rests on the
  // content alone.
  const sent = by === 'another device' ? [] : [normaliseCustomExam(left)]
  expect(withExamChanges(now, { opened, sent, left })).toEqual(now)
})

test('a change that was left unsaved does not undo what another device has changed since', () => {
  const [first, second, third] = [sitting('a', '2027-06-01'), sitting('b', '2027-06-03'), sitting('c', '2027-06-05')]
  const started = startExam('finals', examOf(first, second, third), undefined)
  const written = { ...second, format: 'test' as const }
  // The third day is left out and the second gets a format, while the first stays as it was
  // opened.
  renderHook(() => useKeptForm(started, { ...started.opened, sittings: [first, written] }))

  const moved = { ...first, day: '2027-06-02' }
  const added = sitting('d', '2027-06-07')
  const now = { ...examOf(moved, second, third, added), title: 'نهایی‌ها' }
  const { form, wasLeft } = startExam('finals', now, undefined)
  expect(wasLeft).toBe(true)
  // The first day is unchanged in the form, so the move wins. The third is still stored but was in
  // the opened exam, so its absence counts as a removal. The fourth was not, so it is added.
  expect(form).toMatchObject({ title: 'نهایی‌ها', sittings: [moved, written, added] })
})
