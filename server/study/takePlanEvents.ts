import { avatarSchema } from '@/avatar/data/avatar'
import { studyPreferencesSchema } from '@/study/data/records/preferences'
import { studyRoutineSchema, studyTaskSchema } from '@/study/data/records/tasks'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { ownsLook } from '../economy/shop'
import { eventTime, type StudyEvent } from './studyEvent'

const derived = { id: true, book_ref: true, book_label: true, topic_label: true, client_updated_at: true } as const
const taskSchema = studyTaskSchema.omit({
  ...derived,
  completed_pomodoros: true,
  focus_seconds: true,
  completed_at: true,
})
const routineSchema = studyRoutineSchema.omit(derived)
const settingsSchema = studyPreferencesSchema.omit({ avatar: true, updated_at: true })

/** Tasks, routines and settings. Of two changes of a record the later one holds, whichever came first. */
export function takePlanEvents({ clock, pulse }: ApiServer, student: Account, events: StudyEvent[]) {
  for (const event of events) {
    const at = eventTime(event, clock.now())
    if (at < (student.study.changed[event.entity_id] ?? 0)) continue
    if (applyChange(student, event, at)) student.study.changed[event.entity_id] = at
  }
  pulse.raise(student, 'study')
}

/** False for what makes no sense, and for a look with things that the student doesn't own. */
function applyChange(student: Account, { type, entity_id: id, payload }: StudyEvent, at: number): boolean {
  const { study } = student
  switch (type) {
    case 'task.upsert': {
      const task = taskSchema.safeParse(payload).data
      if (!task) return false
      const completed_at = task.is_completed ? (study.tasks[id]?.completed_at ?? at) : null
      study.tasks[id] = { ...task, completed_at }
      return true
    }
    case 'task.delete':
      delete study.tasks[id]
      return true
    case 'routine.upsert': {
      const routine = routineSchema.safeParse(payload).data
      if (routine) study.routines[id] = routine
      return Boolean(routine)
    }
    case 'routine.delete':
      delete study.routines[id]
      return true
    case 'preferences.update': {
      const settings = settingsSchema.safeParse(payload).data
      if (settings) Object.assign(study.preferences, settings, { updated_at: new Date(at).toISOString() })
      return Boolean(settings)
    }
    case 'avatar.update': {
      const avatar = avatarSchema.safeParse(payload).data
      if (!avatar || !ownsLook(student, avatar)) return false
      study.preferences.avatar = avatar
      return true
    }
    default:
      return false
  }
}
