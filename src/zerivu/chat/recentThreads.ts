import { useSyncExternalStore } from 'react'
import { z } from 'zod'
import { createEmitter } from '@/core/emitter'
import { validItems } from '@/core/records/validItems'
import { readStored } from '@/core/storage/localStore'

// The home screen tells of the latest conversations with the tutor. This file is part of the app's first download, so
// whatever only the tutor needs is in threads.ts.

export const threadsStorageKey = 'study-ai-threads:v1'
/** Sent to the window after every save, with the stored conversations as its detail. */
export const threadsChangedEvent = 'study-threads-changed'

const threadSchema = z.looseObject({
  id: z.string(),
  title: z.string().catch(''),
  updatedAt: z.number().catch(0),
  messages: z.array(z.unknown()),
  book: z.string().optional().catch(undefined),
  scope: z.string().optional().catch(undefined),
  mode: z.enum(['lesson', 'counsel']).optional().catch(undefined),
})

/** Returns the stored conversations, whose messages are not checked yet. What isn't a conversation is dropped. */
export const readThreadEntries = () =>
  validItems(threadSchema, readStored(threadsStorageKey, z.array(z.unknown())) ?? [])

export const newestFirst = <Thread extends { updatedAt: number }>(threads: readonly Thread[]) =>
  [...threads].sort((a, b) => b.updatedAt - a.updatedAt)

type ThreadEntry = z.infer<typeof threadSchema>

export const recentThreads = (limit = 5, threads: readonly ThreadEntry[] = readThreadEntries()) =>
  newestFirst(threads)
    .slice(0, limit)
    .map(({ id, title, updatedAt, book = null, scope = null }) => ({ id, title, updatedAt, book, scope }))

const changes = createEmitter()
/** Reading the conversations takes a while, so all screens share one list until the next save. */
let latest: ReturnType<typeof recentThreads> | null = null

window.addEventListener(threadsChangedEvent, event => {
  latest = recentThreads(5, (event as CustomEvent<ThreadEntry[]>).detail)
  changes.emit()
})

const readLatest = () => {
  latest ??= recentThreads()
  return latest
}

/** Returns the latest conversations with the tutor, the most recently updated first. */
export const useRecentThreads = () => useSyncExternalStore(changes.subscribe, readLatest)
