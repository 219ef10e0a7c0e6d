import { expect, test } from 'vitest'
import { cases } from './cases'
import { findFault, tell } from './findFault'
import { liveDay } from './liveDay'
import { randomDay } from './randomDay'

// A day takes less than a tenth of a second, and many times that on a busy machine.
const timeout = 300_000

const named = cases.map(one => [one.name, one] as const)

test.each(named)('%s', { timeout }, async (_, { happenings, studied, counted = studied }) => {
  // The seconds of her presses differ from seed to seed, and some faults need the right one.
  for (let seed = 0; seed < 5; seed++) {
    const lived = await liveDay(happenings, seed)
    expect(Math.abs(lived.studied - studied), tell(lived)).toBeLessThanOrEqual(1)
    expect(Math.abs(lived.counted - counted), tell(lived)).toBeLessThanOrEqual(1)
  }
})

/** Returns the random days that fall short in a way that isn't known, each with its story. */
async function findFaults(seeds: number[]) {
  const found = []
  for (const seed of seeds) {
    const fault = await findFault(seed)
    if (fault && !fault.isKnown) found.push(`${tell(fault)} (seed ${seed})`)
  }
  return found
}

const seeds = Array.from({ length: 100 }, (_, seed) => seed)
const isOnOneDevice = (seed: number) => new Set(randomDay(seed).map(([, device]) => device)).size === 1

test('on one device no minutes are lost or invented', { timeout }, async () => {
  expect(await findFaults(seeds.filter(isOnOneDevice))).toEqual([])
})

// One of 60 such days falls short: what she presses on a device without a network can contradict what she presses on the
// other one, and nothing tells which came later. A change of the app leads to other days, so some of them may be among these.
test('on two devices minutes are hardly ever lost or invented', { timeout }, async () => {
  const found = await findFaults(seeds.filter(seed => !isOnOneDevice(seed)).slice(0, 40))
  expect(found.length, found.join('\n\n')).toBeLessThanOrEqual(3)
})
