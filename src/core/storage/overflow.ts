import type { DBSchema, IDBPIndex, IDBPObjectStore, IDBPTransaction, StoreNames } from 'idb'
import { createEmitter } from '../emitter'
import { createSerialQueue } from '../serialQueue'
import { sum } from '../sum'
import { isDeviceFull } from './deviceFull'
import { readText, removeStored, storedKeys, writeText } from './localStore'
import { emptyTransaction, type Layout } from './storeLayout'

// When little of the disk is left, a browser refuses every write to a database. It still reads, and localStorage has an
// allowance of its own. So what a full device refuses goes into an overflow, which is laid over the database for all who
// read it. It is shown, sent and merged like everything else, and the first write that the browser takes again brings all
// of it into the database.
//
// With nothing left of the disk, the database can't even be opened. The overflow then stands in for it: what the student
// does and what the server answers fill it, as they would fill a new device. Once the database can be read again, the
// later version of each record stays.

type Mode = 'readonly' | 'readwrite'
export type Transaction<Schema extends DBSchema, Access extends IDBTransactionMode = 'readwrite'> = IDBPTransaction<
  Schema,
  StoreNames<Schema>[],
  Access
>
type Work<Schema extends DBSchema, T, Access extends Mode> = (transaction: Transaction<Schema, Access>) => Promise<T>
/** Does the work in one transaction over these stores, and returns its result after the commit. */
type Run<Schema extends DBSchema> = <T, Access extends Mode>(
  stores: [StoreNames<Schema>, ...StoreNames<Schema>[]],
  mode: Access,
  work: Work<Schema, T, Access>,
  limitMs?: number,
) => Promise<T>

type Row = Record<string, unknown>
/** The changed records of each store by their key. Null stands for a deleted one. */
type Changes = Record<string, Record<string, Row | null>>

/** More characters of one store would leave too little of localStorage for the others and for everything else. */
const mostText = 1_000_000

const tryAgainMs = 10_000

/** A record that the database lacks, and its text in localStorage. Without a text it is in this window's memory only. */
interface Entry {
  row: Row | null
  text: string | null
}

/**
 * Wraps `run`, so that a full device takes changes too. They are kept under keys that begin with `prefix`. The database's
 * records need keys that are texts, and their work may be done several times. The records of `cursors` say how much the
 * device has fetched of the others.
 */
export function createOverflow<Schema extends DBSchema>(
  prefix: string,
  layout: Layout<Schema>,
  run: Run<Schema>,
  cursors?: StoreNames<Schema>,
) {
  const all = Object.keys(layout) as [StoreNames<Schema>, ...StoreNames<Schema>[]]
  /** An entry of this name says that others were made without the database, and may be older than what that holds. */
  const aloneKey = `${prefix}alone`
  /** Without transactions, nothing else keeps two calls apart. */
  const inTurn = createSerialQueue()
  // Each record has a key of its own. A window sees what another one has written only some milliseconds later, so with a
  // common text it could undo that.
  const entries = new Map<string, Entry>()
  const turns = createEmitter()
  let isInUse = false
  let isPlanned = false
  let isClosed = false

  function note() {
    const hasTurned = isInUse !== entries.size > 0
    isInUse = entries.size > 0
    if (hasTurned) turns.emit()
    if (!isInUse || isPlanned) return
    isPlanned = true
    setTimeout(storeAll, tryAgainMs)
  }

  /** Returns what the database lacks, also if another window has left it. */
  function load(): Changes {
    const keys = new Set(isClosed ? [] : storedKeys(prefix))
    for (const key of keys) {
      const text = readText(key)
      if (text === null || text === entries.get(key)?.text) continue
      try {
        entries.set(key, { row: JSON.parse(text), text })
      } catch {
        removeStored(key)
      }
    }
    for (const [key, { text }] of entries) if (text !== null && !keys.has(key)) entries.delete(key)
    note()
    const changes: Changes = Object.fromEntries(all.map(name => [name, {}]))
    for (const [key, { row }] of entries) {
      const [name = '', ...id] = key.slice(prefix.length).split('/')
      if (changes[name]) changes[name][id.join('/')] = row
    }
    return changes
  }

  /** Returns how many more characters the record's store may take. */
  function keep(key: string, row: Row | null | undefined, room: number) {
    const left = room + (entries.get(key)?.text?.length ?? 0)
    const text = row === undefined ? '' : JSON.stringify(row)
    const isKept = text !== '' && text.length <= left && writeText(key, text)
    if (!isKept) removeStored(key)
    if (row === undefined) entries.delete(key)
    else entries.set(key, { row, text: isKept ? text : null })
    return isKept ? left - text.length : left
  }

  /** Forgets what has come into the database, unless it has changed again since. */
  function drop(stored: ReadonlyMap<string, Entry>) {
    for (const [key, entry] of stored) {
      if (entries.get(key) === entry) entries.delete(key)
      if (entry.text !== null && readText(key) === entry.text) removeStored(key)
    }
    note()
  }

  async function storeAll() {
    isPlanned = false
    // The next call after the student's return plans it again.
    if (document.hidden) return
    await call(all, 'readwrite', async () => {}).catch(() => {})
    note()
  }

  /** Returns what the database lacks at the time the transaction begins. */
  async function begin(transaction: Transaction<Schema, Mode>): Promise<Changes> {
    // Until a transaction begins, another window may still be writing.
    await transaction.objectStore(all[0]).count()
    const changes = load()
    if (!entries.has(aloneKey)) return changes
    const compared = Object.entries(changes).flatMap(([name, rows]) =>
      Object.entries(rows).map(async ([id, row]) => {
        const stored = row && (await transaction.objectStore(name as StoreNames<Schema>).get(id as never))
        if (stored && !isLater(row, stored)) keep(`${prefix}${name}/${id}`, undefined, 0)
      }),
    )
    await Promise.all(compared)
    keep(aloneKey, undefined, 0)
    return load()
  }

  const call: Run<Schema> = async (stores, mode, work, limitMs) => {
    load()
    try {
      if (!isInUse) return await run(stores, mode, work, limitMs)
      if (mode === 'readwrite') return await storeWith(work, limitMs)
    } catch (error) {
      if (!isDeviceFull(error) || isClosed) throw error
    }
    try {
      return await run(all, mode, transaction => workBeside(transaction, work), limitMs)
    } catch (error) {
      if (!isDeviceFull(error) || isClosed) throw error
    }
    return inTurn(() => workBeside(null, work))
  }

  /** Brings everything into the database, and does the work there. */
  async function storeWith<T, Access extends Mode>(work: Work<Schema, T, Access>, limitMs?: number) {
    let stored: ReadonlyMap<string, Entry> = new Map()
    const result = await run(
      all,
      'readwrite',
      async transaction => {
        const writes = Object.entries(await begin(transaction)).flatMap(([name, rows]) => {
          const store = transaction.objectStore(name as StoreNames<Schema>)
          return Object.entries(rows).map(([id, row]) => (row ? store.put(row as never) : store.delete(id as never)))
        })
        stored = new Map(entries)
        await Promise.all(writes)
        return work(transaction as never)
      },
      limitMs,
    )
    drop(stored)
    return result
  }

  /**
   * Does the work with the overflow laid over the database, and keeps there what it changes. Without a transaction, the
   * overflow stands alone.
   */
  async function workBeside<T, Access extends Mode>(
    transaction: Transaction<Schema, Access> | null,
    work: Work<Schema, T, Access>,
  ) {
    if (!transaction && !entries.has(aloneKey)) keep(aloneKey, {}, mostText)
    const before = transaction ? await begin(transaction) : load()
    const source = transaction ?? emptyTransaction(layout)
    const changes = Object.fromEntries(Object.entries(before).map(([name, rows]) => [name, { ...rows }]))
    const objectStore = (name: string) =>
      storeView(source.objectStore(name as never) as never, changes[name]!, transaction !== null)
    const result = await work({ done: source.done, objectStore } as never)
    for (const [name, rows] of Object.entries(changes)) {
      const changed = Object.keys({ ...before[name], ...rows }).filter(id => rows[id] !== before[name]![id])
      if (!changed.length) continue
      const texts = [...entries].map(([key, { text }]) => (key.startsWith(`${prefix}${name}/`) && text?.length) || 0)
      let room = mostText - sum(texts)
      // What is only in memory has to be fetched again after a reload, so the earlier cursor stays in localStorage.
      const isAhead = name === cursors && [...entries.values()].some(({ text }) => text === null)
      for (const id of changed) {
        const key = `${prefix}${name}/${id}`
        if (isAhead && rows[id]) entries.set(key, { row: rows[id], text: readText(key) })
        else room = keep(key, rows[id], room)
      }
    }
    note()
    return result
  }

  return {
    call,
    /** Forgets everything, and takes nothing more until the page is reloaded. */
    close: () => {
      isClosed = true
      entries.clear()
      for (const key of storedKeys(prefix)) removeStored(key)
      note()
    },
    isInUse: () => isInUse,
    /** Tells whether the database can't even be read. */
    isAlone: () => entries.has(aloneKey),
    subscribe: turns.subscribe,
  }
}

const timeOf = (row: Row) => Number(new Date((row.updatedAt ?? row.client_updated_at ?? row.updated_at) as string))

/** Of records without a time the stored one stays. It is the same, or the next answer of the server replaces it. */
const isLater = (row: Row, stored: Row) => timeOf(row) > timeOf(stored)

type Store = IDBPObjectStore<unknown, string[], string, Mode>
type Query = string | number | IDBKeyRange | null

/** Looks like the store with the changes laid over it, and puts further changes with them. */
function storeView(store: Store, changes: Record<string, Row | null>, isComplete: boolean) {
  const keyOf = (row: Row) => String(row[String(store.keyPath)])

  /** Returns the rows in the order of the store or of the index. */
  async function list(
    source: Store | IDBPIndex<unknown, string[], string, string, Mode>,
    query?: Query,
    most?: number,
  ) {
    const place = (row: Row) => row[String(source.keyPath)]
    const isAsked = (row: Row) =>
      query instanceof IDBKeyRange ? query.includes(place(row)) : (query ?? place(row)) === place(row)
    // So many are read that enough are left without those that have changed.
    const stored: Row[] = await source.getAll(query, most && most + Object.keys(changes).length)
    const changed = Object.values(changes).filter(row => row !== null && isAsked(row)) as Row[]
    return [...stored.filter(row => !(keyOf(row) in changes)), ...changed]
      .sort((one, other) => indexedDB.cmp([place(one), keyOf(one)], [place(other), keyOf(other)]))
      .slice(0, most)
  }

  return {
    get: async (key: string) => (key in changes ? (changes[key] ?? undefined) : store.get(key)),
    getKey: async (key: string) => (key in changes ? (changes[key] ? key : undefined) : store.getKey(key)),
    getAll: (query?: Query, most?: number) => list(store, query, most),
    count: async () => (await list(store)).length,
    async put(row: Row) {
      changes[keyOf(row)] = row
    },
    async delete(key: string) {
      // Most events are sent before they have ever been in the database. If that can't be read, it may hold any record.
      if (isComplete && (await store.getKey(key)) === undefined) delete changes[key]
      else changes[key] = null
    },
    index(name: string) {
      const index = store.index(name)
      return {
        getAll: (query?: Query, most?: number) => list(index, query, most),
        async openKeyCursor(query: Query, direction: IDBCursorDirection) {
          const row = (await list(index, query)).at(direction === 'prev' ? -1 : 0)
          return row ? { key: row[String(index.keyPath)] } : null
        },
      }
    },
  }
}
