import { expect, test } from 'vitest'
import { changedFields } from '../records/mergeFields'
import { taskPayload } from '../records/taskDraft'
import { type StudyTask, studyTaskSchema } from '../records/tasks'
import { layRecordEvents } from './layEvents'

const at = (minute: number) => `2026-03-25T08:${minute}:00.000Z`
const tests = (target: number, done: number) => ({ kind: 'tests' as const, target, done, label: '' })
const pages = { kind: 'pages' as const, target: 10, done: 4, label: '' }

const known = studyTaskSchema.parse({
  ...{
    id: 'a',
    title: 'زیست',
    priority: 'med',
    estimated_pomodoros: 1,
    is_completed: false,
    client_updated_at: at(10),
  },
  ...{ book_id: 1, book_label: 'زیست', topic_id: 'one', start_time: '08:00', metrics: [tests(40, 0)], exam_links: [] },
})

/** Merges two changes of the same task. This device has made its own in the 30th minute, but has not sent it. */
function merge(here: Partial<StudyTask>, elsewhere: Partial<StudyTask>, elsewhereAt = at(20)) {
  const local = { ...known, ...here }
  const payload = taskPayload(local)
  const event = {
    ...{ id: '', device_id: '', type: 'task.upsert', entity_id: 'a', createdAt: 0, occurred_at: at(30), payload },
    before: changedFields(taskPayload(known), payload),
  }
  return layRecordEvents([event], local, { ...known, ...elsewhere, client_updated_at: elsewhereAt }, taskPayload)
}

test.each<[string, Record<'here' | 'elsewhere' | 'both', Partial<StudyTask>>]>([
  [
    'a tick and another round',
    {
      here: { is_completed: true, completed_at: at(30) },
      elsewhere: { estimated_pomodoros: 2 },
      both: { is_completed: true, completed_at: at(30), estimated_pomodoros: 2 },
    },
  ],
  [
    'counted tests and other goals',
    {
      here: { metrics: [tests(40, 20)] },
      elsewhere: { metrics: [pages, tests(60, 0)] },
      both: { metrics: [pages, tests(60, 20)] },
    },
  ],
  [
    'a higher goal and counted tests',
    {
      here: { metrics: [tests(60, 0)] },
      elsewhere: { metrics: [tests(40, 20)] },
      both: { metrics: [tests(60, 20)] },
    },
  ],
  [
    'a reminder and no start time',
    {
      here: { remind_before_minutes: 10 },
      elsewhere: { start_time: null },
      both: { start_time: null, remind_before_minutes: null },
    },
  ],
])('two devices change a task: %s', (_, { here, elsewhere, both }) => {
  for (const elsewhereAt of [at(20), at(40)]) {
    const { record, events } = merge(here, elsewhere, elsewhereAt)
    expect(record).toEqual({ ...known, ...both, client_updated_at: events[0]!.occurred_at })
    expect(events[0]!.payload).toEqual(taskPayload(record))
    expect(events[0]!.occurred_at > elsewhereAt).toBe(true)
  }
})

test('of two changes to the same thing the later one holds, and a chapter stays with its book', () => {
  const place = { book_id: 2, book_label: 'شیمی', topic_id: 'three' }
  expect(merge({ topic_id: 'two' }, place, at(20)).record).toMatchObject({ book_label: 'زیست', topic_id: 'two' })
  expect(merge({ topic_id: 'two' }, place, at(40)).record).toMatchObject(place)
})

test('a change that was overwritten gets a new id, because the server ignores those that it knows', () => {
  const idAfter = (elsewhere: Partial<StudyTask>, minute: number) =>
    merge({ is_completed: true }, elsewhere, at(minute)).events[0]!.id
  expect(idAfter({}, 40)).not.toBe('')
  expect(idAfter({}, 20)).toBe('')
  expect(idAfter({ is_completed: true }, 40)).toBe('')
})
