import { z } from 'zod'
import { create } from 'zustand'
import { persist } from 'zustand/middleware'
import { ApiError } from '@/core/api/apiError'
import { apiFetch } from '@/core/api/apiFetch'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { stateStorage } from '@/core/storage/stateStorage'
import { clearReadingPositions } from './positions'

// The books that the student studies. A change counts at once on the device; it stays pending until the server has
// confirmed it, and no answer of the server undoes what is pending.

type ShelfOp = 'add' | 'remove'

const storageKey = 'study-shelf'

const shelfSchema = z.object({
  /** The account whose shelf this is. Core reads it here on devices from before the owner had a key of its own. */
  owner: z.string().nullable(),
  /** Book refs, in the order in which the books were added. */
  ids: z.array(z.string()),
  pending: z.record(z.string(), z.enum(['add', 'remove'])),
  /** The list has been compared with the server's once. */
  seeded: z.boolean(),
  pulled: z.boolean(),
})

interface ShelfState extends z.output<typeof shelfSchema> {
  /** This page has tried to pull, with or without success. */
  tried: boolean
  add: (ref: string) => void
  remove: (ref: string) => void
  toggle: (ref: string) => void
}

export const useShelfStore = create<ShelfState>()(
  persist(
    (set, get) => {
      function change(ref: string, op: ShelfOp) {
        const { ids, pending } = get()
        const others = ids.filter(id => id !== ref)
        set({ ids: op === 'add' ? [...others, ref] : others, pending: { ...pending, [ref]: op } })
        queueShelfPush(ref)
        notifyLocalChange('shelf')
      }
      return {
        owner: null,
        ids: [],
        pending: {},
        seeded: false,
        pulled: false,
        tried: false,
        add: ref => {
          if (!get().ids.includes(ref)) change(ref, 'add')
        },
        remove: ref => change(ref, 'remove'),
        toggle: ref => change(ref, get().ids.includes(ref) ? 'remove' : 'add'),
      }
    },
    {
      name: storageKey,
      partialize: ({ owner, ids, pending, seeded, pulled }) => ({ owner, ids, pending, seeded, pulled }),
      storage: stateStorage(shelfSchema.partial()),
    },
  ),
)

const shelf = useShelfStore.getState

const waiting = new Set<string>()
const running = new Set<string>()
/** How many changes the server has confirmed, to this window or to another. */
let confirmations = 0

function queueShelfPush(ref: string) {
  waiting.add(ref)
  startPushes()
}

function startPushes() {
  for (const ref of waiting) {
    if (running.size >= 2) return
    if (running.has(ref)) continue
    waiting.delete(ref)
    running.add(ref)
    pushShelfChange(ref).finally(() => {
      running.delete(ref)
      startPushes()
    })
  }
}

const answerSchema = z.object({ book_refs: z.array(z.string()).default([]) })

async function pushShelfChange(ref: string) {
  const { owner, pending } = shelf()
  const op = pending[ref]
  if (!op) return
  const isCurrent = () => shelf().owner === owner && shelf().pending[ref] === op
  try {
    const path = `/api/v1/library/books/${encodeURIComponent(ref)}/shelf`
    answerSchema.parse(await apiFetch(path, { method: op === 'add' ? 'PUT' : 'DELETE' }))
    if (isCurrent()) confirm(ref)
  } catch (error) {
    // Without an answer the change stays pending. A book that is gone from the catalogue leaves the shelf too.
    if (!(error instanceof ApiError && error.status === 404) || !isCurrent()) return
    confirm(ref)
    if (op === 'add') useShelfStore.setState({ ids: shelf().ids.filter(id => id !== ref) })
  }
}

function confirm(ref: string) {
  confirmations++
  const { [ref]: _, ...pending } = shelf().pending
  useShelfStore.setState({ pending })
}

function retryShelfPushes() {
  for (const ref of Object.keys(shelf().pending)) queueShelfPush(ref)
}

function retryCalls() {
  retryShelfPushes()
  if (shelfLoad(shelf()) === 'missing') void pullShelf()
}

window.addEventListener('online', retryCalls)
document.addEventListener('visibilitychange', () => {
  if (!document.hidden) retryCalls()
})

// Another window changed the shelf. What it wrote holds this window's changes too, so it replaces them.
window.addEventListener('storage', ({ key, newValue }) => {
  if (key !== storageKey || !newValue) return
  const before = shelf().pending
  useShelfStore.persist.rehydrate()
  const { pending } = shelf()
  confirmations += Object.keys(before).filter(ref => !pending[ref]).length
})

async function fetchShelf() {
  const { owner } = shelf()
  let server: string[]
  let seen: number
  do {
    seen = confirmations
    server = answerSchema.parse(await apiFetch('/api/v1/library/shelf')).book_refs
    if (shelf().owner !== owner) return
    // An answer from before a confirmed change lacks it, and nothing pending makes up for it any more.
  } while (seen !== confirmations)

  const { ids, pending, seeded } = shelf()
  const operations = { ...pending }
  if (!seeded) for (const ref of ids) if (!server.includes(ref)) operations[ref] ??= 'add'
  const merged = mergeShelfIds(ids, server, operations)
  const isSame = merged.length === ids.length && merged.every((ref, index) => ref === ids[index])
  useShelfStore.setState({ ids: isSame ? ids : merged, pending: operations, seeded: true, pulled: true })
  retryShelfPushes()
}

/** The student's own order, then what only the server has. */
function mergeShelfIds(local: string[], server: string[], operations: Record<string, ShelfOp>): string[] {
  const kept = local.filter(ref => operations[ref] === 'add' || (!operations[ref] && server.includes(ref)))
  return [...new Set([...kept, ...server.filter(ref => operations[ref] !== 'remove')])]
}

let pull: Promise<void> | null = null
let pullAgain = false

/** Takes over the server's shelf. Called while it runs, it runs once more; never fails. */
export function pullShelf(): Promise<void> {
  pullAgain = true
  pull ??= runPulls().finally(() => {
    pull = null
  })
  return pull
}

async function runPulls() {
  while (pullAgain) {
    pullAgain = false
    await fetchShelf().catch(() => {})
  }
  if (!shelf().tried) useShelfStore.setState({ tried: true })
}

export function setShelfOwner(accountId: string) {
  const { owner } = shelf()
  if (owner === accountId) return
  waiting.clear()
  if (owner !== null) clearReadingPositions()
  useShelfStore.setState({ owner: accountId, ids: [], pending: {}, seeded: true, pulled: false, tried: false })
}

const shelfLoad = ({ ids, pulled, tried }: ShelfState) =>
  ids.length > 0 || pulled ? 'ready' : tried ? 'missing' : 'loading'

/** Only a `ready` shelf may be called empty. A `missing` one could not be loaded, and the device has none either. */
export const useShelfLoad = () => useShelfStore(shelfLoad)

export const useOnShelf = (ref: string | null) => useShelfStore(({ ids }) => Boolean(ref) && ids.includes(ref!))
