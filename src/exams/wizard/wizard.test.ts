import { expect, test } from 'vitest'
import { type ExamChoice, examProgramSchema } from '../data/examRecords'
import { pickedOptions, toggleOption } from './programChoices'
import { parseProgramTitle } from './programTitle'
import { groupProgramsByProvider } from './providerGroups'
import { chooseProvider, startOfWizard, stepBack } from './wizardState'

const program = (id: string, provider: string, more = {}) =>
  examProgramSchema.parse({ id, provider, title: id, kind: 'mock', ...more })

test.each([
  [
    'برنامهٔ آزمون‌های جامع سپیدار ۱۴۰۴–۱۴۰۵ — همراه با تحلیل ویژه دوازدهم (تجربی و ریاضی)',
    ['آزمون‌های جامع', 'همراه با تحلیل ویژه دوازدهم', ['تجربی و ریاضی'], '۱۴۰۴–۱۴۰۵'],
  ],
  ['سنجش سپیدار در سال 1406/1405 ویژهٔ یازدهم', ['سنجش سال', null, ['یازدهم'], '۱۴۰۵–۱۴۰۶']],
  ['آزمون 11404 تا 1404؛ برای دهم؛ مخصوص تجربی', ['آزمون 11404 تا', null, ['تجربی', 'دهم'], '۱۴۰۴']],
  ['سپیدار', ['سپیدار', null, [], null]],
])('a programme’s title is taken apart (%#)', (title, [name, tagline, audience, year]) => {
  expect(parseProgramTitle(title, 'سپیدار')).toEqual({ name, tagline, audience, year })
})

test('an organiser’s only programme is chosen at once, and Back leaves it for the organisers', () => {
  const programs = [program('a', 'یک'), program('b', 'دو'), program('c', 'دو')]
  const start = startOfWizard({ kind: 'add' })
  const choose = (name: string, taken: string[] = []) => {
    const groups = groupProgramsByProvider(programs, new Set(taken))
    return chooseProvider(start, groups.find(group => group.name === name)!)
  }
  expect(choose('یک')).toMatchObject({ step: 'setup', programId: 'a' })
  expect(stepBack(choose('یک'), programs).step).toBe('provider')
  expect(choose('یک', ['a']).step).toBe('program')
  expect(choose('دو').step).toBe('program')
  expect(stepBack({ ...choose('دو'), step: 'setup' }, programs).step).toBe('program')
})

test('organisers that suit the student come first, with the first logo that one of their programmes has', () => {
  const groups = groupProgramsByProvider(
    [
      program('a', 'ب', { fits: false, provider_order: 1 }),
      program('b', 'پ', { provider_order: 5 }),
      program('c', 'الف', { provider_order: 5, fits: false }),
      program('d', 'الف', { logo: 'logo.png' }),
    ],
    new Set(['d']),
  )
  expect(groups.map(({ name, logo, taken }) => [name, logo, taken])).toEqual([
    ['الف', 'logo.png', 1],
    ['پ', null, 0],
    ['ب', null, 0],
  ])
})

test('an untouched choice counts as its first option, and one option always stays', () => {
  const choice: ExamChoice = { key: 'more', label: '', rule: 'some', options: ['a', 'b'] }
  expect(pickedOptions({}, choice)).toEqual(['a'])
  expect(toggleOption({}, choice, 'a')).toEqual({ more: ['a'] })
  expect(toggleOption({}, choice, 'b')).toEqual({ more: ['a', 'b'] })
  expect(toggleOption({ more: ['a', 'b'] }, choice, 'a')).toEqual({ more: ['b'] })
  expect(toggleOption({ more: ['a'] }, { ...choice, rule: 'one' }, 'b')).toEqual({ more: ['b'] })
})
