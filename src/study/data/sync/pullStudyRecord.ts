import type { QueryClient } from '@tanstack/react-query'
import { isOwnerSignedIn } from '@/core/owner/accountOwner'
import type { OfflineSnapshot } from '../device/deviceRecord'
import type { StudyBootstrap } from '../records/replies'
import { fetchStudyBootstrap, studyBootstrapQuery } from './bootstrapQuery'
import { applyBootstrap } from './merge'
import { applyServerSnapshot, noteSyncedRecord } from './serverRecord'

// This module fetches the server's study data past the query cache, and shows what the server has answered.

/** The query client of the running engine. Sync responses are written into its cache, where screens read them. */
export let engineClient: QueryClient | undefined

export function setEngineClient(client: QueryClient) {
  engineClient = client
}

/** Hands a response, and the result of merging it, to the store and the query cache. */
export function showRecord(record: StudyBootstrap, snapshot: OfflineSnapshot | null, client?: QueryClient) {
  const shown = applyServerSnapshot(snapshot)
  if (snapshot) noteSyncedRecord(record)
  client?.setQueryData(studyBootstrapQuery.queryKey, record)
  return shown
}

/**
 * Fetches and merges the server's data, also in a hidden page. It bypasses the query, which may answer with a request
 * that began before the device went to sleep. Throws if the request fails, and returns false if nothing was merged.
 */
export async function pullStudyRecord(client?: QueryClient): Promise<boolean> {
  const record = await fetchStudyBootstrap()
  if (!isOwnerSignedIn()) return false
  const snapshot = await applyBootstrap(record)
  await showRecord(record, snapshot, client)
  return snapshot !== null
}
