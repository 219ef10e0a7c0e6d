import { createRandom } from '@server/core/random'
import { sum } from '@/core/sum'
import { minuteMs } from '@/core/time/durations'
import { Device } from './device'
import { openServer, type Server } from './server'
import { createStudent, type Press, type Student } from './student'
import { createWorld, type World } from './world'

/** Each trouble with what begins and what ends it. */
const troubles = {
  offline: [device => device.setLine('offline'), device => device.setLine('online')],
  'on a dead line': [device => device.setLine('dead'), device => device.setLine('online')],
  'losing answers': [device => (device.lostPercent = 60), device => (device.lostPercent = 0)],
  'sending unheard': [device => (device.isSendingUnheard = true), device => (device.isSendingUnheard = false)],
  asleep: [device => device.sleep(), device => device.wake()],
  closed: [device => device.close(), device => device.open()],
} satisfies Record<string, [begin: (device: Device) => unknown, end: (device: Device) => unknown]>

export type Trouble = keyof typeof troubles
export type DeviceName = 'laptop' | 'phone'

/** What the student presses on a device, or what is wrong with it for some minutes. */
export type Happening =
  | [atMinute: number, on: DeviceName, press: Press]
  | [atMinute: number, on: DeviceName, trouble: Trouble, forMinutes: number]

export interface Lived {
  /** The minutes that the student has studied, and those that the server has counted. */
  studied: number
  counted: number
  /** What went wrong, or null. */
  fault: string | null
  /**
   * Whether that is known and accepted: she has stopped a countdown on a device without a network, and it ran out elsewhere.
   * The server counts only the first end of a round that it hears of, so no device can mend that.
   */
  isKnown: boolean
  story: string[]
}

/** It is 11:30 in Tehran. */
const startsAt = Date.parse('2026-03-25T08:00:00Z')

/** The app counts whole seconds, and a device may notice the end of a round late. */
const toleratedMinutes = 1.5

/** Lives a day through the app, brings all devices to rest, and compares the server's minutes with the diary. */
export async function liveDay(happenings: readonly Happening[], seed = 0): Promise<Lived> {
  const world = createWorld(startsAt, createRandom(`${seed}`))
  const server = openServer(() => world.now)
  const student = createStudent(world)
  const devices = await openDevices(new Set(happenings.map(([, name]) => name)), world, server)
  for (const happening of happenings) planHappening(happening, devices.get(happening[1])!, world, student)

  const lastMinute = Math.max(...happenings.map(([atMinute, , , forMinutes = 0]) => atMinute + forMinutes))
  await world.pass(minuteMs * (lastMinute + 60))
  for (const device of devices.values()) {
    await world.run(() => student.finish(device))
    await world.pass(minuteMs)
    device.close()
  }
  return { ...compare(server, student, world), story: world.story }
}

async function openDevices(names: Iterable<DeviceName>, world: World, { student, answer }: Server) {
  const devices = new Map<DeviceName, Device>()
  for (const name of names) {
    const device = new Device(name, world, async (path, init) => {
      const before = student.revisions.study
      const response = await answer(path, init)
      const isChanged = student.revisions.study !== before
      for (const other of devices.values()) if (isChanged && other !== device) other.hearOfChange()
      return response
    })
    devices.set(name, device)
    await world.run(() => device.open())
  }
  return devices
}

function planHappening(happening: Happening, device: Device, world: World, student: Student) {
  // The seconds differ from seed to seed.
  const inMs = minuteMs * happening[0] + world.random(3000, 4500)
  if (happening.length === 3) {
    world.plan(inMs, () => student.press(device, happening[2]))
    return
  }
  const [, name, trouble, forMinutes] = happening
  const [begin, end] = troubles[trouble]
  world.plan(inMs, () => {
    world.say(`${name}: ${trouble} for ${forMinutes} min`)
    return begin(device)
  })
  world.plan(inMs + minuteMs * forMinutes, () => end(device))
}

function compare(server: Server, { diary, stoppedUnheard }: Student, { now, errors }: World): Omit<Lived, 'story'> {
  const { rounds } = server.student.study
  const studied = server.minutesByDay(diary.rounds(now))
  const counted = server.minutesByDay(rounds)
  const more = Object.keys({ ...studied, ...counted }).map(day => (counted[day] ?? 0) - (studied[day] ?? 0))
  const faults = errors.slice(0, 1).map(error => String((error as Error).stack ?? error))
  if (more.some(minutes => minutes < -toleratedMinutes)) faults.unshift('minutes lost')
  if (more.some(minutes => minutes > toleratedMinutes)) faults.unshift('minutes invented')
  const fault = faults.join(', ') || null
  const hasRunOut = Object.entries(rounds).some(
    ([id, round]) => stoppedUnheard.has(id) && round.elapsed_seconds === round.planned_seconds,
  )
  return {
    studied: Math.round(sum(Object.values(studied))),
    counted: Math.round(sum(Object.values(counted))),
    fault,
    isKnown: fault === 'minutes invented' && hasRunOut,
  }
}
