import { minuteMs } from '@/core/time/durations'
import type { ChatThread } from '../../../chat/threads'
import type { TutorMode } from '../../../chat/tutorTables'
import { normaliseMode } from '../../../settings/tutorSettings'

const freshMs = 15 * minuteMs

interface Opening {
  /** The thread's mode must be this one. Null if the tutor has no modes. */
  mode: TutorMode | null
  bookLabel: string | null
}

/**
 * Returns the conversation with which the tutor opens, or null for a new one. A counsel conversation always goes on. A
 * lesson does only if it was just now, and about the same book.
 */
export function threadToResume(threads: readonly ChatThread[], { mode, bookLabel }: Opening, now: number) {
  const latest = threads
    .filter(({ messages }) => messages.length > 0)
    .filter(thread => mode === null || normaliseMode(thread.mode) === mode)
    .reduce<ChatThread | null>((last, thread) => (last && last.updatedAt >= thread.updatedAt ? last : thread), null)
  if (!latest || mode === 'counsel') return latest
  const isSameBook = (latest.book ?? null) === bookLabel
  return isSameBook && now - latest.updatedAt <= freshMs ? latest : null
}
