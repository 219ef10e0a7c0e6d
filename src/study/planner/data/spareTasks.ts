import type { z } from 'zod'
import { readStored, readText, removeStored, storedKeys, writeText } from '@/core/storage/localStore'
import { studyWriteQueue } from '../../data/device/writeQueue'
import { changedFields, mergeFields } from '../../data/records/mergeFields'
import { taskToDraft } from '../../data/records/taskDraft'
import { type StudyTask, studyTaskSchema } from '../../data/records/tasks'
import { isSame } from '../../data/records/unchanged'
import { changeTask, storedTask } from '../../data/store/studyActions'
import { useStudyStore, whenStudyHydrated } from '../../data/store/studyStore'

// A page that is closed or reloaded doesn't finish its database writes, but local storage is written at once. So an
// edited task has a spare copy there until the database has it. The copy also holds the task as it was before, because
// until the next start another device may have changed something else in it.

const keyPrefix = 'study.spare-task.'

const spareTaskSchema = studyTaskSchema.extend({ before: studyTaskSchema.optional() })

export const readSpareTask = (id: string) => readStored(keyPrefix + id, spareTaskSchema)

/**
 * Returns the task as it was before the edits whose copy is still there. The database may have some of them. So a field
 * that the student sets back to its first value counts as changed from the value in between.
 */
function taskBeforeEdits(edited: StudyTask): StudyTask | undefined {
  const { before, ...known } = readSpareTask(edited.id) ?? {}
  if (!before) return undefined
  const [first, last]: Record<string, unknown>[] = [before, edited]
  const between = Object.entries(changedFields(known, before)).filter(([name]) => isSame(first![name], last![name]))
  return { ...before, ...Object.fromEntries(between) }
}

/** Returns a function for the end of the edit, which removes the copy when it is no longer needed. */
export function keepSpareTask(edited: StudyTask, stored: StudyTask) {
  const copy = { ...edited, before: taskBeforeEdits(edited) ?? stored }
  const [key, text] = [keyPrefix + edited.id, JSON.stringify(copy)]
  writeText(key, text)
  return () => dropSpareTask(key, text)
}

/** Resolves to whether the database has all changes that were made up to now. */
export async function isStudyStored() {
  // A change is over before its write, which may wait for another window to release the database.
  await studyWriteQueue.drained()
  return useStudyStore.getState().storageAvailable
}

/** Removes the copy once the database has the task, unless a later edit has replaced it. */
async function dropSpareTask(key: string, text: string | null) {
  if ((await isStudyStored()) && readText(key) === text) removeStored(key)
}

/** Lays the edits that an earlier page left unfinished over the newest tasks. What was deleted since stays deleted. */
export async function saveSpareTasks() {
  await whenStudyHydrated()
  for (const key of storedKeys(keyPrefix)) {
    const text = readText(key)
    const spare = readStored(key, spareTaskSchema)
    if (spare) await saveEdit(spare)
    await dropSpareTask(key, text)
  }
}

function saveEdit({ before, ...edited }: z.output<typeof spareTaskSchema>) {
  const shown = before ?? edited
  return changeTask(shown, () => {
    const newest = storedTask(edited.id) ?? shown
    const isLatest = Date.parse(newest.client_updated_at) < Date.parse(edited.client_updated_at)
    if (before) return taskToDraft({ ...newest, ...mergeFields(before, edited, newest, isLatest) })
    // The copy of an earlier version doesn't say what was edited.
    return isLatest ? taskToDraft(edited) : {}
  })
}
