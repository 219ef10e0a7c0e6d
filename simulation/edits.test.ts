import { createRandom } from '@server/core/random'
import { studyRecord } from '@server/study/studyRecord'
import { takePlanEvents } from '@server/study/takePlanEvents'
import { beforeAll, expect, test } from 'vitest'
import { dayMs, minuteMs } from '@/core/time/durations'
import { type OutboxEvent, settingsId } from '@/study/data/records/outboxEvent'
import type { TaskDraft } from '@/study/data/records/taskDraft'
import { Device } from './device'
import { openServer } from './server'
import { createWorld } from './world'

// A student edits a task, a routine and the settings at random on two or three devices. Their clocks are wrong, and their
// lines are slow, lose answers, drop, and return at the same moment. In the end each field must have a value that she has
// not replaced knowingly.

interface Edit {
  recordId: string
  field: string
  value: unknown
  save: () => Promise<unknown>
}

/** The edits that a device has heard of, or those in the server's version, by their record's id. */
type Heard = ReadonlyMap<string, ReadonlySet<Edit>>
type Party = Device | 'server'

let roll = createRandom('')
const random = (from: number, to: number) => roll(from, to)
const chance = (percent: number) => random(1, 100) <= percent

const world = createWorld(Date.parse('2026-03-25T08:00:00Z'), random)
const { api, student } = openServer(() => world.now)

const heard = new Map<Party, Heard>()
const heardOf = (party: Party, recordId: string) => heard.get(party)?.get(recordId) ?? new Set()
const setHeard = (party: Party, recordId: string, edits: Iterable<Edit>) =>
  heard.set(party, new Map(heard.get(party)).set(recordId, new Set(edits)))

function take(device: Device, event: OutboxEvent) {
  const { events, changed } = student.study
  if (events[event.id]) return
  events[event.id] = true
  const { entity_id } = event
  const before = changed[entity_id]
  takePlanEvents(api, student, [event])
  // Of two versions the server keeps the later one.
  if (changed[entity_id] !== before) setHeard('server', entity_id, heardOf(device, entity_id))
}

/** The edits in the server's version when it gave an answer. */
const told = new WeakMap<Response, Heard>()

function makeDevice(name: string) {
  const device = new Device(name, world, async (path, { body }) => {
    if (!path.includes('/study/')) return Response.json({})
    const { events } = (body ? JSON.parse(String(body)) : { events: [] }) as { events: OutboxEvent[] }
    for (const event of events) take(device, event)
    const answer = Response.json({ ...studyRecord(api, student), acked_event_ids: events.map(({ id }) => id) })
    told.set(answer, heard.get('server') ?? new Map())
    return answer
  })
  device.onAnswer = answer => {
    for (const [id, edits] of told.get(answer) ?? []) setHeard(device, id, [...heardOf(device, id), ...edits])
  }
  return device
}

const noBook = { bookId: null, bookRef: null, bookLabel: null, topicId: null, topicLabel: null }
const taskDraft = { ...noBook, title: 'مرور', priority: 'med' as const, estimatedPomodoros: 1 }
const routineDraft = {
  ...{ ...noBook, title: 'لغت', weekdays: 127, startDate: '2026-03-01', endDate: null, startTime: null },
  ...{ remindBeforeMinutes: null, estimatedPomodoros: 1, metrics: [], isActive: true },
}

/** Returns one of the edits that the student can make on this device now. */
function chooseEdit(device: Device, number: number): Edit {
  const app = device.app!
  const { tasks, routines, preferences } = app.useStudyStore.getState()
  const [task, routine] = [tasks[0]!, routines[0]!]
  const ofTask = (field: string, value: unknown, draft: Partial<TaskDraft>) => ({
    ...{ recordId: task.id, field, value },
    save: () => app.changeTask(task, () => draft),
  })
  const ofSettings = (field: string, value: unknown) => ({
    ...{ recordId: settingsId, field, value },
    save: () => app.savePreferences({ ...preferences, [field]: value }),
  })
  const title = `${number}`
  const dueDate = new Date(world.now + dayMs * number).toISOString().slice(0, 10)
  const edits = [
    ofTask('title', title, { title }),
    ofTask('due_date', dueDate, { dueDate }),
    ofTask('is_completed', !task.is_completed, { isCompleted: !task.is_completed }),
    ofSettings('focus_minutes', 10 + number),
    ofSettings('alert_vibrate', !preferences.alert_vibrate),
    {
      ...{ recordId: routine.id, field: 'title', value: title },
      save: () => app.saveRoutine({ ...routineDraft, id: routine.id, title }),
    },
  ]
  return edits[random(0, edits.length - 1)]!
}

function shownValue({ app }: Device, { recordId, field }: Edit) {
  const { tasks, routines, preferences } = app!.useStudyStore.getState()
  const record = recordId === settingsId ? preferences : [...tasks, ...routines].find(({ id }) => id === recordId)
  return (record as unknown as Record<string, unknown>)[field]
}

const passSeconds = (seconds: number) => world.pass(1000 * seconds)

async function syncAll(devices: Device[]) {
  for (const device of devices) device.hearOfChange()
  await passSeconds(10)
}

async function makeRecords(devices: Device[]) {
  Object.assign(student.study, { tasks: {}, routines: {} })
  const app = devices[0]!.app!
  world.plan(0, () => Promise.all([app.saveTask(taskDraft), app.saveRoutine(routineDraft)]))
  await passSeconds(10)
  await syncAll(devices)
}

/** Plans half a minute on each device. */
function planLife(devices: Device[], edit: (device: Device) => void) {
  const cutAt = random(0, 10_000)
  const backAt = cutAt + random(3000, 18_000)
  const isCut = chance(70)
  for (const device of devices) {
    device.aheadMs = chance(50) ? 0 : random(-5 * minuteMs, 5 * minuteMs)
    device.slowestMs = chance(50) ? 200 : 3000
    device.lostPercent = chance(50) ? 0 : 30
    const pauseMs = chance(50) ? 1500 : 9000
    for (let at = random(0, 10_000); at < 30_000; at += random(300, pauseMs)) world.plan(at, () => edit(device))
    for (let at = random(0, 9000); at < 30_000; at += 9000) world.plan(at, () => device.hearOfChange())
    if (!isCut || chance(30)) continue
    world.plan(cutAt + random(0, 3000), () => device.setLine('offline'))
    world.plan(backAt + random(0, 50), () => device.setLine('online'))
  }
}

/** Returns the fields that lost an edit. `pauseMs` is the shortest time between two edits. */
async function live(devices: Device[], pauseMs: number) {
  heard.clear()
  await makeRecords(devices)
  /** Each edit with those that its device had heard of. */
  const made = new Map<Edit, ReadonlySet<Edit>>()
  let editedAt = 0
  planLife(devices, device => {
    if (world.now - editedAt < pauseMs) return
    editedAt = world.now
    const edit = chooseEdit(device, made.size + 1)
    const known = heardOf(device, edit.recordId)
    made.set(edit, known)
    setHeard(device, edit.recordId, [...known, edit])
    return edit.save()
  })
  await passSeconds(30)
  for (const device of devices) {
    Object.assign(device, { slowestMs: 200, lostPercent: 0 })
    device.setLine('online')
  }
  for (let round = 0; round < 6; round++) await syncAll(devices)

  const edits = [...made.keys()]
  return edits.flatMap((edit, place) => {
    const isOfField = ({ recordId, field }: Edit) => recordId === edit.recordId && field === edit.field
    if (edits.findIndex(isOfField) !== place) return []
    const isReplaced = (one: Edit) => edits.some(other => isOfField(other) && made.get(other)!.has(one))
    const allowed = edits.filter(one => isOfField(one) && !isReplaced(one)).map(({ value }) => value)
    const values = devices.map(device => shownValue(device, edit))
    const isKept = new Set(values).size === 1 && allowed.includes(values[0])
    return isKept ? [] : [`${edit.field} is ${values} instead of ${allowed}`]
  })
}

const all = ['laptop', 'phone', 'tablet'].map(makeDevice)
beforeAll(async () => {
  for (const device of all) await world.run(() => device.open())
})

// Changes within a second can't always be told from one that takes the other back, so a few may get lost.
test.each([
  ['at any moment', 0, 5],
  ['at least five seconds apart', 5000, 0],
])('what several devices change %s is kept', { timeout: 300_000 }, async (_, pauseMs, mostLost) => {
  const lost: string[] = []
  for (let seed = 2520; seed < 2580; seed++) {
    roll = createRandom(`${seed}`)
    const found = await live(all.slice(0, random(2, 3)), pauseMs)
    lost.push(...found.map(text => `${seed}: ${text}`))
    // By then the devices have forgotten what they have sent.
    await passSeconds(180)
  }
  expect(lost.length, lost.join('\n')).toBeLessThanOrEqual(mostLost)
})
