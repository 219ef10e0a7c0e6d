/*
 * Tests the rules for the stored counsel goal and the fallbacks for modes and goal names that are
 * missing or unknown.
 */
import { expect, test } from 'vitest'
import { goalLabel, normaliseMode, setGoal, useModeStore } from './tutorSettings'

// The same exam id is passed both times, so the null after the second call comes from the goal and
// not from a missing argument.
test('a mock exam is remembered only as long as it is the goal', () => {
  setGoal('mock', 'p1')
  expect(useModeStore.getState()).toMatchObject({ goal: 'mock', goalExam: 'p1' })
  setGoal('konkur', 'p1')
  expect(useModeStore.getState()).toMatchObject({ goal: 'konkur', goalExam: null })
})

// Unknown modes fall back to the lesson, and a null or unknown goal gets the label that asks for
// one. The mock goal has a label although it is not among the listed goals.
test('whatever was stored, the tutor has a mode and the goal a name', () => {
  expect([normaliseMode('counsel'), normaliseMode(undefined), normaliseMode('chat')]).toEqual([
    'counsel',
    'lesson',
    'lesson',
  ])
  expect([null, 'gone', 'mock', 'finals'].map(goalLabel)).toEqual([
    'هدفت چیه؟',
    'هدفت چیه؟',
    'آزمون آزمایشی',
    'امتحان نهایی',
  ])
})
