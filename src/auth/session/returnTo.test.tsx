import { expect, test } from 'vitest'
import { safeReturnTo } from './returnTo'

test.each([
  ['/gift?x=1#y', '/gift?x=1#y'],
  ['/#/study', '/#/study'],
  ['//evil.example', '/'],
  ['/.//evil.example/a', '/'],
  ['/\\evil.example', '/'],
  ['https://evil.example/a', '/'],
  ['gift', '/'],
  ['', '/'],
  ['/auth/mobile?returnTo=/auth/mobile', '/'],
])('%s leads to %s', (address, target) => {
  expect(safeReturnTo(address)).toBe(target)
})
