import { expect, test } from 'vitest'
import { hasJustHeard, noteServerTime, watchHearing } from './timeOfChange'

test('a change during which a response was merged is not sent without asking again', async () => {
  const hear = (at: number) => noteServerTime(new Date(at).toISOString(), at)
  hear(Date.now() - 1000)
  await watchHearing(() => {})
  expect(hasJustHeard()).toBe(true)
  await watchHearing(() => hear(Date.now()))
  expect(hasJustHeard()).toBe(false)
})
