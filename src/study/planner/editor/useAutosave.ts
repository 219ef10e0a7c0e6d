import { useEffect, useState } from 'react'
import { useDelayedWrite } from '@/ui/activity/useDelayedWrite'
import type { StudyTask } from '../../data/records/tasks'
import { editTask } from '../data/taskEdits'
import { changedTaskFields, type EditorForm, titleError, withStoredProgress } from './editorForm'

const quietMs = 600

/** Saves an edited task shortly after each change, and at once when the sheet closes. */
export function useAutosave(task: StudyTask, typed: EditorForm, open: boolean) {
  const [saved, setSaved] = useState(typed)
  const [writes, setWrites] = useState(0)
  // While the title breaks its rule the stored one stays, but the other fields are still saved.
  const form = titleError(typed.title) ? { ...typed, title: saved.title } : typed
  const changes = changedTaskFields(saved, form)
  const hasChanges = Object.keys(changes).length > 0

  const { schedule, cancel, flush } = useDelayedWrite(() => {
    if (!hasChanges) return
    setSaved(form)
    setWrites(count => count + 1)
    const { metrics } = changes
    void editTask(task, stored =>
      metrics ? { ...changes, metrics: withStoredProgress(metrics, stored.metrics ?? [], saved.goals) } : changes,
    ).finally(() => setWrites(count => count - 1))
  })
  useEffect(() => schedule(quietMs), [typed, schedule])
  useEffect(() => {
    if (!open) flush()
  }, [open, flush])

  return { isSaving: hasChanges || writes > 0, cancel, flush }
}
