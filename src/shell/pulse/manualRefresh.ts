import type { QueryClient } from '@tanstack/react-query'
import { flushReadingOutbox } from '@/books/store/readingOutbox'
import { syncReading } from '@/books/store/readingSync'
import { pullShelf } from '@/books/store/shelf'
import { wait } from '@/core/time/wait'
import { flushStudyOutbox } from '@/study/data/sync/studySync'

const longestWaitMs = 12_000

/** Sends the study and reading outboxes, then refetches everything. It never rejects. */
export async function manualRefresh(client: QueryClient): Promise<'offline' | 'failed' | 'ok'> {
  if (navigator.onLine === false) return 'offline'
  const startedAt = Date.now()
  await Promise.race([refreshAll(client), wait(longestWaitMs)])
  const hasFailed = client
    .getQueryCache()
    .findAll({ type: 'active' })
    .some(({ state }) => state.status === 'error' && state.errorUpdatedAt >= startedAt)
  return hasFailed ? 'failed' : 'ok'
}

async function refreshAll(client: QueryClient) {
  await Promise.allSettled([flushStudyOutbox(client), flushReadingOutbox()])
  await Promise.allSettled([client.invalidateQueries(), pullShelf(), syncReading()])
}
