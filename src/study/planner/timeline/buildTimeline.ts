import type { StudyTask } from '../../data/records/tasks'
import { minutesOfDay, parseClockMinutes, plannedTaskMinutes } from '../plannerTime'

export type SlotState = 'done' | 'active' | 'missed' | 'next'

export interface TimelineSlot {
  kind: 'task'
  task: StudyTask
  start: number
  end: number
  state: SlotState
}

export type TimelineEntry = TimelineSlot | { kind: 'now'; at: number } | { kind: 'gap'; from: number; to: number }

const shortestSlotMinutes = 15
const shortestGapMinutes = 60

function slotState(task: StudyTask, start: number, end: number, now: number | null): SlotState {
  if (task.is_completed) return 'done'
  if (now === null || now < start) return 'next'
  return now < end ? 'active' : 'missed'
}

/** `now` is the current minute for today, `minutesOfDay` for a past day, and null for a later one. */
export function buildTimeline(tasks: readonly StudyTask[], roundMinutes: number, now: number | null): TimelineEntry[] {
  const slots = tasks
    .flatMap((task): TimelineSlot | [] => {
      const start = parseClockMinutes(task.start_time ?? '')
      if (start === null) return []
      const end = Math.min(minutesOfDay, start + Math.max(shortestSlotMinutes, plannedTaskMinutes(task, roundMinutes)))
      return { kind: 'task', task, start, end, state: slotState(task, start, end, now) }
    })
    .sort((a, b) => a.start - b.start || a.task.title.localeCompare(b.task.title, 'fa'))

  const isBetweenTasks =
    now !== null && now < minutesOfDay && !slots.some(({ start, end }) => start <= now && now < end)
  let unplacedNow = isBetweenTasks ? now : null
  // Tasks can overlap, so free time begins at the latest end so far, not at the end of the task before.
  let busyUntil = now ?? 0
  const entries: TimelineEntry[] = []
  for (const [index, slot] of slots.entries()) {
    if (unplacedNow !== null && slot.start > unplacedNow) {
      entries.push({ kind: 'now', at: unplacedNow })
      unplacedNow = null
    }
    const hasGap = index > 0 && slot.start - busyUntil >= shortestGapMinutes
    if (hasGap) entries.push({ kind: 'gap', from: busyUntil, to: slot.start })
    entries.push(slot)
    busyUntil = Math.max(busyUntil, slot.end)
  }
  if (unplacedNow !== null) entries.push({ kind: 'now', at: unplacedNow })
  return entries
}

/** Puts each slot into the first lane that is free at its start. The slots must be in the order of their starts. */
export function hourMapLanes(slots: readonly TimelineSlot[]) {
  const lanes: TimelineSlot[][] = []
  for (const slot of slots) {
    const free = lanes.find(lane => lane.at(-1)!.end <= slot.start)
    if (free) free.push(slot)
    else lanes.push([slot])
  }
  return lanes
}
