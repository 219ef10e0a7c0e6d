import type { TaskMetric } from './tasks'
import { isSame } from './unchanged'

// The server takes a task, a routine, the settings or the look only as a whole. So that one device doesn't undo what
// another has changed, two versions are merged field by field here, before the whole is sent.

type Fields = Record<string, unknown>
type IsSame<T> = (one: T, other: T) => boolean

/** Fields that make sense only together. */
const groups = [
  ['book_id', 'book_ref', 'book_label', 'topic_id', 'topic_label'],
  ['page_from', 'page_to'],
  ['outfit', 'wear'],
  ['window', 'background'],
]

/** Fields that are maps. Each of their entries is a change of its own. */
const maps = ['subject_colors', 'widgets']

const isSameGoal = (a: TaskMetric | undefined, b: TaskMetric) => a?.kind === b.kind && a.label === b.label

/** Returns the goals with the counts that `counted` has for them. */
const withCounts = (goals: readonly TaskMetric[], counted: readonly TaskMetric[]) =>
  goals.map((goal, index) => {
    // Two goals can have the same name, so the one in the same place is tried first.
    const match = [counted[index], ...counted].find(metric => isSameGoal(metric, goal))
    return { ...goal, done: match?.done ?? goal.done }
  })

/** Returns those fields of `known` that `payload` has changed, as they were. */
export function changedFields(known: Fields, payload: Fields): Fields {
  const names = Object.keys(payload).filter(name => !isSame(known[name], payload[name]))
  return Object.fromEntries(names.map(name => [name, known[name]]))
}

/**
 * Merges this device's version of some fields with that of the server. `before` is the version that this device has
 * changed. A field that was changed on both sides is taken from here only if this change `isLatest`.
 */
export function mergeFields(before: Fields, ours: Fields, theirs: Fields, isLatest: boolean): Fields {
  const isOurs = <T>(from: T, to: T, there: T, same: IsSame<T> = isSame) =>
    !same(from, to) && (isLatest || same(from, there))

  /** The student sets a goal and counts what is done for it at different times, so these are merged separately. */
  function mergeMetrics(from: TaskMetric[], to: TaskMetric[], there: TaskMetric[]) {
    const areGoalsOurs = isOurs(from, to, there, (one, other) => isSame(withCounts(one, other), other))
    const areCountsOurs = isOurs(from, to, there, (one, other) => isSame(withCounts(one, other), one))
    return withCounts(areGoalsOurs ? to : there, areCountsOurs ? to : there)
  }

  const merged = { ...theirs }
  for (const name of Object.keys({ ...before, ...ours })) {
    const parts = [before[name], ours[name], theirs[name]] as const
    if (name === 'metrics') {
      merged.metrics = mergeMetrics(...(parts as unknown as Parameters<typeof mergeMetrics>))
    } else if (maps.includes(name)) {
      const [from = {}, to = {}, there = {}] = parts as readonly (Fields | undefined)[]
      merged[name] = mergeFields(from, to, there, isLatest)
    } else {
      const group = groups.find(names => names.includes(name)) ?? [name]
      const valuesOf = (fields: Fields) => group.map(field => fields[field])
      if (isOurs(valuesOf(before), valuesOf(ours), valuesOf(theirs))) merged[name] = ours[name]
    }
    if (merged[name] === undefined) delete merged[name]
  }
  return merged
}
