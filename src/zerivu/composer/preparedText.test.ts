/*
 * Checks that joining keeps what the student wrote, including a prepared text that is completed by
 * it and one that it already contains.
 */
import { expect, test } from 'vitest'
import { examNightCommand } from '../sheet/panels/tutorActions'
import { joinPrepared } from './preparedText'

test.each([
  ['خلاصه کن', '  ', 'خلاصه کن'],
  ['خلاصه کن', ' فصل ۲ ', 'فصل ۲\nخلاصه کن'],
  [examNightCommand.text, ' فصل ۲ ', `${examNightCommand.text}فصل ۲`],
  ['خلاصه کن ', 'خلاصه کن از فصل ۲', 'خلاصه کن از فصل ۲'],
])('a prepared text keeps the student’s words: %#', (prepared, written, joined) => {
  expect(joinPrepared(prepared, written)).toBe(joined)
})
