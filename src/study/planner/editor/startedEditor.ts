import { z } from 'zod'
import { atLeastOne, int, text, texts } from '@/core/records/fields'
import { studyTaskSchema } from '../../data/records/tasks'
import { isSame } from '../../data/records/unchanged'
import { storedRoutine, storedTask } from '../../data/store/studyActions'
import { dropForm, type StartedForm, startForm, withLeftChanges } from '../data/unsavedForms'
import { type EditorForm, type EditorRequest, openingForm } from './editorForm'

const formSchema: z.ZodType<EditorForm> = z.object({
  title: text,
  rounds: atLeastOne,
  place: z.object({
    bookId: int.nullable(),
    bookRef: text.nullable(),
    bookLabel: text.nullable(),
    topicId: text.nullable(),
    topicLabel: text.nullable(),
  }),
  day: text.nullable(),
  startTime: text.nullable(),
  reminderLead: int.nullable(),
  repeat: int.nullable(),
  goals: studyTaskSchema.shape.metrics,
  isActive: z.boolean(),
  examLinks: texts,
})

/** A suggestion is a form of its own, so that it opens with its title and not with a half-written task. */
function formName({ routine, prefill }: EditorRequest) {
  if (routine) return `routine ${routine.id}`
  if (prefill?.title) return `task ${prefill.title}`
  return prefill?.repeat ? 'routine' : 'task'
}

/** Begins the form of a new item or a routine, or continues it if the student left it before it was saved. */
export function startEditor(request: EditorRequest, today: string): StartedForm<EditorForm> {
  const started = startForm(formName(request), formSchema, openingForm(request, today), (now, kept) => {
    const form = withLeftChanges(now, kept)
    if (request.routine) return form
    // A day or an hour alone is no task yet, and the next one would get it unnoticed.
    const { title, goals, place } = kept.left
    if (!title.trim() && !goals.length && isSame(place, now.place)) return now
    // The day and the hour from which the form is opened now were chosen after those in it.
    const isOtherDay = now.day !== kept.opened.day || (form.day !== null && form.day < today)
    return { ...form, day: isOtherDay ? now.day : form.day, startTime: now.startTime ?? kept.left.startTime }
  })
  if (!storedTask(started.id) && !storedRoutine(started.id)) return started
  // The page has ended after the form was saved, and before it was removed.
  dropForm(started.key)
  return startEditor(request, today)
}
