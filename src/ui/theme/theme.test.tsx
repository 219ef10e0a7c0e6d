/*
 * Checks the theme from the colour arithmetic up to the page: helpers and tokens first, then the
 * custom properties of both themes, then the root's class and the stored choice. The last tests
 * share one store and one localStorage, and the page test counts on the store being dark when it
 * starts.
 */
import { act, render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { hexAlpha, mixHex } from './colors'
import { buildStudyTheme, studyThemeVars } from './studyTheme'
import { ThemeRoot } from './ThemeRoot'
import { useThemeStore } from './themeStore'
import { chapterGradient, widthClassOf } from './tokens'

test('colour functions', () => {
  expect(hexAlpha('#10151C', 0.72)).toBe('rgb(16 21 28 / 72%)')
  expect(hexAlpha('#B8F03C', 0.333)).toBe('rgb(184 240 60 / 33.3%)')
  // Half of 255 is 127.5, which rounds up to 128.
  expect(mixHex('#FFFFFF', '#000000', 0.5)).toBe('rgb(128 128 128)')
  expect(mixHex('#B8F03C', '#000000', 1)).toBe('rgb(184 240 60)')
})

test('chapters take the colour pairs in turn', () => {
  expect(chapterGradient(1)).toBe('linear-gradient(160deg, #3E9A4E, #1E6B34)')
  // 0 is raised to 1, and 7 wraps round to the first pair.
  expect([0, 7].map(chapterGradient)).toEqual([chapterGradient(1), chapterGradient(1)])
  expect(chapterGradient(6)).toContain('#1F8A7A')
})

test('width classes begin at their thresholds', () => {
  expect([599, 600, 839, 840, 1199, 1200].map(widthClassOf)).toEqual([
    'compact',
    'medium',
    'medium',
    'expanded',
    'expanded',
    'large',
  ])
})

test('study properties follow the theme', () => {
  const [dark, light] = [true, false].map(isDark => studyThemeVars(buildStudyTheme(isDark)))
  // The count catches a property that is added or dropped without a change here.
  expect(Object.keys(dark!)).toHaveLength(40)
  expect(dark).toMatchObject({
    '--study-muted': '#1F2833',
    '--study-popover': '#171E27',
    '--study-accent-primary-rgb': '184 240 60',
    '--study-page-glow-strong': 'rgba(184, 240, 60, 0.231)',
  })
  expect(light).toMatchObject({
    '--study-muted': '#EDEBE3',
    '--study-popover': '#FFFFFF',
    '--study-page-glow-mid': 'rgba(143, 194, 31, 0.04)',
  })
})

test('the page follows the choice, and the choice is kept where the head script looks', () => {
  const root = document.documentElement
  render(<ThemeRoot>{null}</ThemeRoot>)
  expect(root.className).toBe('dark')

  act(() => useThemeStore.getState().toggleDark())
  expect(root.className).toBe('light')
  expect(JSON.parse(localStorage.getItem('study-theme')!).state).toEqual({ dark: false })
  expect(localStorage.getItem('theme')).toBe('light')
})

test.each([
  ['{"state":{"dark":false}}', false],
  ['{"state":{"dark":"false"}}', true],
  ['{', true],
])('a kept record %s gives dark %s', async (record, dark) => {
  // Starting from dark shows both outcomes: the valid record changes the value, and the two
  // unusable ones leave it as it was.
  useThemeStore.setState({ dark: true })
  // The record goes in after setState, because persist writes to storage on setState and would
  // overwrite it.
  localStorage.setItem('study-theme', record)
  await useThemeStore.persist.rehydrate()
  expect(useThemeStore.getState().dark).toBe(dark)
})
