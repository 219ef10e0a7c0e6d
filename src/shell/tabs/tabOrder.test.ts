import { expect, test } from 'vitest'
import type { TabId } from '@/core/nav/navEntry'
import { isFarTab, nextTabToBuild } from './tabOrder'

test.each<[TabId, string]>([
  ['home', 'study library profile'],
  ['study', 'home library profile'],
  ['library', 'study profile home'],
])('from the tab %s the others are built in the order %s', (active, order) => {
  const built = [active]
  for (let next = nextTabToBuild(built, active); next; next = nextTabToBuild(built, active)) built.push(next)
  expect(built.slice(1).join(' ')).toBe(order)
})

test('a glide draws the tabs on its way and one on either side', () => {
  const drawn = (settled: number, active: number) => [0, 1, 2, 3].filter(index => !isFarTab(index, settled, active))
  expect(drawn(0, 0)).toEqual([0, 1])
  expect(drawn(3, 1)).toEqual([0, 1, 2, 3])
  expect(drawn(2, 2)).toEqual([1, 2, 3])
})
