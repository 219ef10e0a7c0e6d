import { z } from 'zod'
import { readStored, readText, writeStored, writeText } from '@/core/storage/localStore'
import { trackEvent } from '@/core/telemetry/telemetry'

// The planner keeps today's exam check-in answers and the dismissal of its time hint in local storage.

const examKey = 'velmor.exam.checkin.v1'
const examAnswers = z.record(z.string(), z.enum(['yes', 'no']))

/** Maps a task's id to the student's answer on whether it was read. */
type ExamAnswers = z.infer<typeof examAnswers>

/** Returns today's answers. Answers stored on another day are ignored. */
export function readExamAnswers(today: string): ExamAnswers {
  const stored = readStored(examKey, z.object({ day: z.string(), answers: examAnswers }))
  return stored?.day === today ? stored.answers : {}
}

/** Returns the new answers. They are built on `given`, not on the stored ones, because storing may have failed. */
export function answerExamCheckin(today: string, given: ExamAnswers, taskId: string, answer: 'yes' | 'no') {
  trackEvent(`exam_checkin_${answer}`)
  const answers: ExamAnswers = { ...given, [taskId]: answer }
  writeStored(examKey, { day: today, answers })
  return answers
}

const timeHintKey = 'velmor-plan-time-hint:v1'

export const isTimeHintClosed = () => readText(timeHintKey) === 'closed'

export function closeTimeHint() {
  trackEvent('planner_time_hint_close')
  writeText(timeHintKey, 'closed')
}
