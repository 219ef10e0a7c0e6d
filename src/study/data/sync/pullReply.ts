import type { QueryClient } from '@tanstack/react-query'
import { isOwnerSignedIn } from '@/core/owner/accountOwner'
import type { OfflineSnapshot } from '../device/deviceRecord'
import type { StudyBootstrap } from '../records/replies'
import { fetchStudyBootstrap, studyBootstrapQuery } from './bootstrapQuery'
import { applyBootstrap } from './merge'
import { applyServerSnapshot, noteSyncedReply } from './serverReply'

// This module fetches the server's study data past the query cache, and shows what the server has answered.

/** The query client of the running engine. The replies are written into its cache, where screens read them. */
export let engineClient: QueryClient | undefined

export function setEngineClient(client: QueryClient) {
  engineClient = client
}

/** Hands a reply, and the result of merging it, to the store and the query cache. */
export function showReply(reply: StudyBootstrap, snapshot: OfflineSnapshot | null, client?: QueryClient) {
  const shown = applyServerSnapshot(snapshot)
  if (snapshot) noteSyncedReply(reply)
  client?.setQueryData(studyBootstrapQuery.queryKey, reply)
  return shown
}

/**
 * Fetches and merges the server's data, also in a hidden page. It bypasses the query, which may answer with a request
 * that began before the device went to sleep. Throws if the request fails, and returns null if nothing was merged.
 */
export async function pullReply(client?: QueryClient): Promise<OfflineSnapshot | null> {
  const reply = await fetchStudyBootstrap()
  if (!isOwnerSignedIn()) return null
  const snapshot = await applyBootstrap(reply)
  await showReply(reply, snapshot, client)
  return snapshot
}
