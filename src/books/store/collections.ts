import { useSyncExternalStore } from 'react'
import { z } from 'zod'
import { createEmitter } from '@/core/emitter'
import type { BookRecord } from '@/core/nav/bookRecord'
import { readStored, writeStored } from '@/core/storage/localStore'
import { bookVolumes } from './volumes'

// A collection is a book whose volumes are other books of the catalogue, its members. The device remembers which, so
// that reading and marks are shared between them also before the catalogue is there.

const key = 'study.collections'

const memberSchema = z.object({ resourceId: z.string(), bookId: z.string() })
type Member = z.output<typeof memberSchema>

let collections: Record<string, Member[]> | undefined
let version = 0
const changes = createEmitter()

const load = () => (collections ??= readCollections())

function readCollections() {
  const stored = readStored(key, z.record(z.string(), z.unknown())) ?? {}
  const read = Object.entries(stored).map(([bookId, members]): [string, Member[]] => [
    bookId,
    (Array.isArray(members) ? members : []).flatMap(value => {
      const member = memberSchema.safeParse(value).data
      return member && member.bookId !== bookId ? [member] : []
    }),
  ])
  return Object.fromEntries(read.filter(([, members]) => members.length))
}

const membersOf = (bookId: string) => load()[bookId] ?? []

/** Takes the collections out of the catalogue's books. */
export function saveCollections(books: readonly BookRecord[]) {
  if (!books.length) return
  const found = books.map((book): [string, Member[]] => [
    book.id,
    bookVolumes(book).flatMap(({ resourceId, memberBookId }) =>
      memberBookId && memberBookId !== book.id ? [{ resourceId, bookId: memberBookId }] : [],
    ),
  ])
  const next = Object.fromEntries(found.filter(([, members]) => members.length))
  if (JSON.stringify(next) === JSON.stringify(load())) return
  collections = next
  writeStored(key, next)
  version++
  changes.emit()
}

/** Changes whenever the members of a collection do. */
export const useCollectionsVersion = () => useSyncExternalStore(changes.subscribe, () => version)

export const memberBookOf = (collectionId: string, resourceId: string | null | undefined) =>
  (resourceId && membersOf(collectionId).find(member => member.resourceId === resourceId)?.bookId) || null

/** The book to which the reading of this volume belongs. */
export const ownerBookOf = (bookId: string, resourceId: string | null | undefined) =>
  memberBookOf(bookId, resourceId) ?? bookId

export const volumeOfMember = (collectionId: string, memberId: string) =>
  membersOf(collectionId).find(member => member.bookId === memberId)?.resourceId ?? null

/** The members' volumes, in order. */
export const collectionMembers = (bookId: string): readonly Member[] => membersOf(bookId)

/** The book and its members, each once. */
export const collectionBookIds = (bookId: string) => [
  ...new Set([bookId, ...membersOf(bookId).map(member => member.bookId)]),
]

/** The book and the collections that hold it. */
export const collectionsContaining = (bookId: string) => [
  bookId,
  ...Object.keys(load()).filter(id => id !== bookId && membersOf(id).some(member => member.bookId === bookId)),
]

export const isCollectionBook = (book: BookRecord | null | undefined) =>
  bookVolumes(book).some(volume => volume.memberBookId)
