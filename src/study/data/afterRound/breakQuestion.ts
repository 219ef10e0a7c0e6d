import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { quizSchema } from '@/quiz/quizRecords'
import type { TimerState } from '../records/timer'
import { type FocusQuizTarget, focusQuizTarget } from './freeFocusQuiz'

// The one question that the tutor asks in the break of a pomodoro. Writing it takes long, so it is asked for before the
// break begins.

interface BreakQuestionTarget extends FocusQuizTarget {
  topicLabel: string | null
}

/** Returns null for a round that has no book. */
export function breakQuestionTarget(
  source: Pick<TimerState, 'sessionId' | 'bookId' | 'topicId' | 'topicLabel'> | null,
): BreakQuestionTarget | null {
  const target = focusQuizTarget(source)
  return target && { ...target, topicLabel: source?.topicLabel ?? null }
}

export const breakQuestionKey = (target: { sessionId: string } | null) => [
  'focus',
  'break-question',
  target?.sessionId ?? '',
]

export const breakQuestionCacheOptions = { staleTime: Number.POSITIVE_INFINITY, gcTime: 21_600_000 }

const writingTimeoutMs = 75_000

/** A reply without a question throws: the card would otherwise wait for it for ever. */
const replySchema = z.object({ quiz: quizSchema.refine(({ questions }) => questions.length > 0) })

export async function fetchBreakQuestion(target: BreakQuestionTarget) {
  const options = { method: 'POST', body: target, timeoutMs: writingTimeoutMs }
  return replySchema.parse(await apiFetch('/api/v1/zerivu/break-question', options)).quiz
}

/** The rounds whose question was reported to telemetry as shown, so that each is reported once in this window. */
export const shownBreakQuestions = new Set<string>()
