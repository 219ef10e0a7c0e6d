import { type IDBPDatabase, openDB } from 'idb'

/**
 * Opens a database in whatever version it has. Returns null when it doesn't exist, and does not create it. Throws if the
 * browser can't open it.
 */
export async function openExistingDatabase(name: string): Promise<IDBPDatabase | null> {
  let isMissing = false
  try {
    return await openDB(name, undefined, {
      upgrade(_database, _oldVersion, _newVersion, creation) {
        isMissing = true
        creation.done.catch(() => {})
        creation.abort()
      },
    })
  } catch (error) {
    if (isMissing) return null
    throw error
  }
}
