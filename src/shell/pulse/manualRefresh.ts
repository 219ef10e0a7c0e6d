import type { QueryClient } from '@tanstack/react-query'
import { flushReadingOutbox } from '@/books/store/readingOutbox'
import { syncReading } from '@/books/store/readingSync'
import { pullShelf } from '@/books/store/shelf'
import { wait } from '@/core/time/wait'
import { flushStudyOutbox } from '@/study/data/sync/sendOutbox'

const longestWaitMs = 12_000

/** Sends the study and reading outboxes, then refetches everything. It never rejects. */
export async function manualRefresh(client: QueryClient): Promise<'offline' | 'failed' | 'ok'> {
  if (navigator.onLine === false) return 'offline'
  const startedAt = Date.now()
  await Promise.race([refreshAll(client), wait(longestWaitMs)])
  const shown = client.getQueryCache().findAll({ type: 'active' })
  const hasFailed = shown.some(({ state }) => state.status === 'error' && state.errorUpdatedAt >= startedAt)
  // On a line that is connected but dead nothing fails in this time, and nothing is answered either.
  const hasAnswer = shown.some(({ state }) => state.dataUpdatedAt >= startedAt)
  return hasFailed || !hasAnswer ? 'failed' : 'ok'
}

async function refreshAll(client: QueryClient) {
  await Promise.allSettled([flushStudyOutbox(client), flushReadingOutbox()])
  await Promise.allSettled([client.invalidateQueries(), pullShelf(), syncReading()])
}
