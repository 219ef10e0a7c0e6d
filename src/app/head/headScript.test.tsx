import { expect, test } from 'vitest'
import headScript from './headScript.js?raw'

function mark(device: object, stored: string | null) {
  const dataset: Record<string, string> = {}
  const run = new Function('document', 'navigator', 'localStorage', headScript)
  run({ documentElement: { dataset } }, { userAgent: '', ...device }, { getItem: () => stored })
  return dataset
}

test.each([
  ['a web view of Android', { userAgent: 'Android 14; wv) Chrome/130', deviceMemory: 8, hardwareConcurrency: 8 }, true],
  ['little memory', { deviceMemory: 4, hardwareConcurrency: 8 }, true],
  ['few cores', { deviceMemory: 8, hardwareConcurrency: 4 }, true],
  ['a strong device', { deviceMemory: 8, hardwareConcurrency: 8 }, false],
  ['a silent device', { deviceMemory: undefined, hardwareConcurrency: 0 }, false],
])('low effects on %s', (_, device, low) => {
  expect('lowfx' in mark(device, null)).toBe(low)
})

test.each([
  [null, 'dark'],
  ['{"state":{"dark":false},"version":0}', 'light'],
  ['{"state":{"dark":true}}', 'dark'],
  ['{"state":{"dark":"false"}}', 'dark'],
  ['{broken', 'dark'],
])('the record %s is %s', (stored, theme) => {
  expect(mark({}, stored).studyTheme).toBe(theme)
})
