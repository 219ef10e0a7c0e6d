import { openExistingDatabase } from '../storage/existingDatabase'
import { getAccountOwner } from './accountOwner'
import { deviceKeptKeys } from './keptKeys'

/** A summary of what the device stores. It is sent to the server after one of the server's commands has run. */
interface StorageReport {
  owner: string | null
  local_storage: { key: string; bytes: number; device: boolean }[]
  indexed_db: { name: string; stores: Record<string, number> }[]
  caches: string[]
  usage_bytes: number | null
  quota_bytes: number | null
  user_agent: string
}

export async function buildStorageReport(): Promise<StorageReport> {
  const [databases, cacheNames, estimate] = await Promise.all([
    orElse([], describeDatabases),
    orElse([], () => caches.keys()),
    orElse({}, () => navigator.storage.estimate()),
  ])
  return {
    owner: getAccountOwner(),
    local_storage: await orElse([], describeKeys),
    indexed_db: databases,
    caches: cacheNames,
    usage_bytes: estimate.usage ?? null,
    quota_bytes: estimate.quota ?? null,
    user_agent: navigator.userAgent,
  }
}

const describeKeys = () =>
  Object.keys(localStorage).map(key => ({
    key,
    bytes: 2 * (localStorage.getItem(key) ?? '').length,
    device: deviceKeptKeys.has(key),
  }))

async function describeDatabases() {
  const names = (await indexedDB.databases()).map(database => database.name ?? '')
  return Promise.all(
    names
      .filter(name => name && !name.startsWith('__'))
      .map(async name => ({ name, stores: await orElse({}, () => countRecords(name)) })),
  )
}

async function countRecords(name: string): Promise<Record<string, number>> {
  const database = await openExistingDatabase(name)
  const stores = [...(database?.objectStoreNames ?? [])]
  if (!database || !stores.length) return {}
  try {
    const transaction = database.transaction(stores)
    return Object.fromEntries(
      await Promise.all(stores.map(async store => [store, await transaction.objectStore(store).count()])),
    )
  } finally {
    database.close()
  }
}

// A browser may lack any of the storage APIs. The report then uses the fallback value instead of failing.
async function orElse<T>(missing: T, read: () => T | Promise<T>): Promise<T> {
  try {
    return await read()
  } catch {
    return missing
  }
}
