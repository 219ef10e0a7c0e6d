import { z } from 'zod'
import { readStored, removeStored, writeStored } from '@/core/storage/localStore'
import { sum } from '@/core/sum'
import { tehranDayKey } from '../days/calendar'
import { sessionRounds } from '../days/today'
import { type StudyState, useStudyStore } from '../store/studyStore'

const pendingKey = 'velmor-task-question:v1'
const pendingSchema = z.object({ taskId: z.string(), isLastRound: z.boolean(), day: z.string() })

/**
 * Asks about the task of a round that has just ended: how much was done of its metrics and, once all its planned rounds
 * are over, whether it is done. The state must be the one before the round was stored.
 */
export function askAboutTask(
  { tasks, sessions, timer }: Pick<StudyState, 'tasks' | 'sessions' | 'timer'>,
  elapsedSeconds: number,
  rounds: number,
) {
  const task = tasks.find(({ id }) => id === timer.taskId)
  if (!task || task.is_completed || elapsedSeconds < 60) return
  // The task's own count is the server's, which lacks what was studied without a network.
  const unsent = sessions.filter(({ taskId, synced }) => taskId === task.id && !synced)
  const roundsDone = task.completed_pomodoros + sum(unsent.map(sessionRounds)) + rounds
  const isLastRound = rounds > 0 && roundsDone >= task.estimated_pomodoros
  if (!task.metrics.length && !isLastRound) return
  const metricPrompt = { taskId: task.id, isLastRound }
  useStudyStore.setState({ metricPrompt })
  writeStored(pendingKey, { ...metricPrompt, day: tehranDayKey() })
}

/** Asks again after a reload, on the same day. */
export function restoreTaskQuestion() {
  const pending = readStored(pendingKey, pendingSchema)
  const task = useStudyStore.getState().tasks.find(({ id }) => id === pending?.taskId)
  if (pending?.day === tehranDayKey() && task && !task.is_completed) useStudyStore.setState({ metricPrompt: pending })
  else removeStored(pendingKey)
}

export function closeTaskQuestion() {
  useStudyStore.setState({ metricPrompt: null })
  removeStored(pendingKey)
}
