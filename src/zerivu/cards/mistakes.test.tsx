/*
 * Runs the mistakes store through its exported functions with fixed times instead of the clock, so
 * that order and review times can be compared exactly.
 */
import { beforeEach, expect, test } from 'vitest'
import { claimMistakes, clearMistake, markReviewed, recordMistake, useMistakesStore } from './mistakes'

const items = () => useMistakesStore.getState().items
const fail = (id: string, at: number) => recordMistake({ id, question: 'چند؟', given: '۵' }, at)

// The store is shared by the whole module, so each test has to start from a known owner and an
// empty list.
beforeEach(() => useMistakesStore.setState({ owner: 'sara', items: [] }))

test('the last 40 mistakes are kept, each problem once', () => {
  for (let i = 1; i <= 41; i++) fail(`m:card-${i}`, i)
  expect(items()).toHaveLength(40)
  expect(items()[0]!.id).toBe('m:card-2')

  // Both are reviewed at 50, but failing card-2 again at 60 moves it to the end and drops its
  // `reviewedAt`.
  markReviewed(['m:card-2', 'm:card-3'], 50)
  fail('m:card-2', 60)
  expect(items().at(-1)).toEqual({ id: 'm:card-2', question: 'چند؟', given: '۵', at: 60 })
  expect(items()[0]).toMatchObject({ id: 'm:card-3', reviewedAt: 50 })
})

test('a solved problem is forgotten, and another student sees no mistakes', () => {
  fail('m:card-1', 1)
  // The same object afterwards proves that clearing an unknown id and claiming for the same owner
  // write nothing.
  const before = useMistakesStore.getState()
  clearMistake('m:card-2')
  claimMistakes('sara')
  expect(useMistakesStore.getState()).toBe(before)
  clearMistake('m:card-1')
  expect(items()).toEqual([])
  fail('m:card-1', 2)
  claimMistakes('omid')
  expect(useMistakesStore.getState()).toEqual({ owner: 'omid', items: [] })
})
