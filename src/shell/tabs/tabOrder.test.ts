/*
 * Builds up the list as the pager does, adding each answer until `nextTabToBuild` returns
 * undefined.
 */
import { expect, test } from 'vitest'
import type { TabId } from '@/core/nav/navEntry'
import { nextTabToBuild } from './tabOrder'

// From `study`, both `home` and `library` are one step away; the stable sort keeps `home` first.
test.each<[TabId, string]>([
  ['home', 'study library profile'],
  ['study', 'home library profile'],
  ['library', 'study profile home'],
])('from the tab %s the others are built in the order %s', (active, order) => {
  const built = [active]
  for (let next = nextTabToBuild(built, active); next; next = nextTabToBuild(built, active)) built.push(next)
  expect(built.slice(1).join(' ')).toBe(order)
})
