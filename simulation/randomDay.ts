import { createRandom } from '@server/core/random'
import type { DeviceName, Happening, Trouble } from './liveDay'

const troubles: Trouble[] = ['offline', 'offline', 'on a dead line', 'losing answers', 'asleep', 'asleep', 'closed']
const modes = ['pomodoro', 'countdown', 'stopwatch'] as const

/** Returns some hours on one or two devices, now and then from the evening into the next day. */
export function randomDay(seed: number): Happening[] {
  const random = createRandom(`${seed}`)
  const chance = (percent: number) => random(1, 100) <= percent
  const oneOf = <Item>(items: readonly Item[]) => items[random(0, items.length - 1)]!
  const devices: DeviceName[] = chance(20) ? ['phone'] : ['laptop', 'phone']
  const isNight = chance(25)
  const begin = isNight ? random(600, 720) : 0

  let device = oneOf(devices)
  const happenings: Happening[] = [[begin, device, oneOf(modes)]]
  let minute = begin + 1
  for (let left = random(3, 12); left > 0; left--) {
    happenings.push([Math.round(10 * minute) / 10, device, chance(75) ? 'button' : 'end'])
    if (chance(45)) device = oneOf(devices)
    // With whole minutes, she would often press just when a stopwatch gives up waiting for her.
    if (chance(15)) minute += random(1, 9) / 10
    else if (chance(70)) minute += random(20, 400) / 10
    else minute += random(300, isNight ? 7200 : 1000) / 10
  }
  for (let left = random(1, 5); left > 0; left--) {
    const minutes = chance(60) ? random(1, 60) : random(60, 360)
    happenings.push([random(begin, Math.ceil(minute)), oneOf(devices), oneOf(troubles), minutes])
  }
  return happenings.sort(([one], [other]) => one - other)
}
