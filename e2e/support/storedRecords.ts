import type { Page } from 'playwright-core'

/** Returns all records of one store of a device database that the app has created. */
export const storedRecords = (page: Page, database: string, store: string) =>
  page.evaluate(
    ({ database, store }) =>
      new Promise<Record<string, unknown>[]>(resolve => {
        const opening = indexedDB.open(database)
        opening.onsuccess = () => {
          const reading = opening.result.transaction(store).objectStore(store).getAll()
          reading.onsuccess = () => resolve(reading.result)
        }
      }),
    { database, store },
  )
