import { sum } from '@/core/sum'
import { sessionRounds } from '../days/today'
import { type StudyState, useStudyStore } from '../store/studyStore'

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
  if (task.metrics.length || isLastRound) useStudyStore.setState({ metricPrompt: { taskId: task.id, isLastRound } })
}
