import { type IDBPDatabase, openDB } from 'idb'

/** Opens an indexed database as it stands; null when there is none, and none is made. */
export async function openExistingDatabase(name: string): Promise<IDBPDatabase | null> {
  try {
    return await openDB(name, undefined, {
      upgrade(_database, _oldVersion, _newVersion, creation) {
        creation.done.catch(() => {})
        creation.abort()
      },
    })
  } catch {
    return null
  }
}
