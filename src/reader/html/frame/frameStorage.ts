import type { DBSchema } from 'idb'
import { sharedDatabase } from '@/core/storage/sharedDatabase'
import { isStorable } from './frameLimits'
import type { PageStorage, StorageChanges } from './frameProtocol'

const mostKeys = 2000
const mostCharacters = 2_000_000

interface StorageSchema extends DBSchema {
  pages: { key: string; value: PageStorage }
}

const { attempt } = sharedDatabase<StorageSchema>('velmor-html-storage', {
  version: 1,
  upgrade: database => database.createObjectStore('pages'),
})

/** Returns what the resource's page has put into its localStorage, or null if that can't be read. */
export const loadFrameStorage = (resourceId: string): Promise<PageStorage | null> =>
  attempt(async database => {
    const items = await database.get('pages', resourceId)
    return items && typeof items === 'object' ? items : {}
  })

/** Counts the pages that have kept something, such as the student's answers. */
export const countUsedPages = async () =>
  (await attempt(async database => {
    const pages = await database.getAll('pages')
    return pages.filter(items => Object.keys(items).length > 0).length
  })) ?? 0

/** Returns true if the items were stored. */
const saveFrameStorage = async (resourceId: string, items: PageStorage) =>
  (await attempt(database => database.put('pages', items, resourceId))) !== null

/** Applies the changes, and keeps as many of the first entries as fit into one page's allowance. */
export function mergeFrameStorage(current: PageStorage, changes: StorageChanges): PageStorage {
  // Without a prototype, "__proto__" is a key like any other.
  const merged: PageStorage = Object.assign(Object.create(null), current)
  for (const [key, value] of Object.entries(changes)) {
    if (!isStorable(key, value)) continue
    if (value === null) delete merged[key]
    else merged[key] = value
  }
  let characters = 0
  const first = Object.entries(merged).slice(0, mostKeys)
  return Object.fromEntries(first.filter(([key, value]) => (characters += key.length + value.length) <= mostCharacters))
}

export type KeptStorage = ReturnType<typeof keepFrameStorage>

/**
 * Holds a page's storage while the page is open, and saves its changes. Only one write runs at a time and the next one
 * takes the newest items, so a page that floods us can't pile up writes. `onUnsaved` is called for the first failure.
 *
 * With `loaded` null, nothing is saved. The page has begun anew then, and would replace what could not be read.
 */
export function keepFrameStorage(resourceId: string, loaded: PageStorage | null, onUnsaved: () => void) {
  let items = loaded ?? {}
  let isWriting = false
  let hasFailed = false

  async function write() {
    isWriting = true
    const written = items
    if (!(loaded && (await saveFrameStorage(resourceId, written))) && !hasFailed) {
      hasFailed = true
      onUnsaved()
    }
    isWriting = false
    if (items !== written) void write()
  }

  return {
    read: () => items,
    change(changes: StorageChanges) {
      items = mergeFrameStorage(items, changes)
      if (!isWriting) void write()
    },
  }
}
