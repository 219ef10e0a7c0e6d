import { readStored, readText, removeStored, storedKeys, writeText } from '@/core/storage/localStore'
import { studyWriteQueue } from '../../data/device/writeQueue'
import { taskToDraft } from '../../data/records/taskDraft'
import { type StudyTask, studyTaskSchema } from '../../data/records/tasks'
import { saveTask, storedTask } from '../../data/store/studyActions'
import { useStudyStore, whenStudyHydrated } from '../../data/store/studyStore'

// A page that is closed or reloaded doesn't finish its database writes, but local storage is written at once. So an
// edited task has a spare copy there until the database has it.

const keyPrefix = 'study.spare-task.'

export const readSpareTask = (id: string) => readStored(keyPrefix + id, studyTaskSchema)

/** Returns a function for the end of the edit, which removes the copy when it is no longer needed. */
export function keepSpareTask(task: StudyTask) {
  const [key, text] = [keyPrefix + task.id, JSON.stringify(task)]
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

/** Saves the edits that an earlier page left unfinished, except for tasks that were changed or deleted since. */
export async function saveSpareTasks() {
  await whenStudyHydrated()
  for (const key of storedKeys(keyPrefix)) {
    const text = readText(key)
    const spare = readStored(key, studyTaskSchema)
    if (spare && isUnsaved(spare)) await saveTask(taskToDraft(spare))
    await dropSpareTask(key, text)
  }
}

function isUnsaved(spare: StudyTask) {
  const stored = storedTask(spare.id)
  if (!stored) return spare.routine_id !== null
  return Date.parse(stored.client_updated_at) < Date.parse(spare.client_updated_at)
}
