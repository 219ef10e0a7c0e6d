import { createStore } from 'zustand/vanilla'
import { toPersianDigits } from '@/core/format/persian'
import { type ChatMessage, findDataPart, lastUserMessage, photosOf } from '../messages'
import { withPhotos } from '../photoQuestion'
import {
  type ChatThread,
  loadThreads,
  newThreadId,
  readThreads,
  saveThreads,
  threadTitle,
  upsertThread,
} from '../threads'
import type { TutorMode } from '../tutorTables'
import { dropSparePhotos } from './keptPhotos'

type ThreadFacts = Pick<ChatThread, 'book' | 'scope' | 'mode'>

interface ThreadListHost {
  /** Replaces the messages on the screen. `isOpened` is false if they only changed in another window. */
  show: (messages: ChatMessage[], isOpened: boolean) => void
  /** Ends the running answer and saves what has come of it, before another conversation takes its place. */
  leave: () => void
  isBusy: () => boolean
}

export type ThreadList = ReturnType<typeof createThreadList>

/** Holds the conversations in memory, where they keep their photos, and knows which one is on the screen. */
export function createThreadList({ show, leave, isBusy }: ThreadListHost) {
  const loaded = loadThreads()
  const store = createStore(() => ({ threads: loaded, threadId: loaded[0]?.id ?? newThreadId() }))
  const { getState: read, setState: change } = store
  const find = (id: string) => read().threads.find(thread => thread.id === id)

  function record(messages: ChatMessage[], facts: ThreadFacts) {
    if (!messages.length) return
    const { threads, threadId } = read()
    const own = find(threadId)
    const stored = readThreads()
    const other = stored.find(({ id }) => id === threadId)
    // Another window went on with the same conversation while an answer was running here. Both are kept.
    const isSplit = other !== undefined && other.updatedAt > (own?.updatedAt ?? 0)
    const isSameLength = own?.messages.length === messages.length && own.messages.at(-1)?.id === messages.at(-1)?.id

    const thread: ChatThread = {
      id: isSplit ? newThreadId() : threadId,
      title: threadTitle(messages),
      updatedAt: Date.now(),
      messages,
      book: facts.book ?? own?.book,
      scope: facts.scope ?? own?.scope,
      mode: facts.mode ?? own?.mode,
      // A card was used. That neither makes the conversation the latest, nor one about the book that is chosen now.
      ...(isSameLength && !isSplit && { updatedAt: own.updatedAt, book: own.book, scope: own.scope, mode: own.mode }),
    }
    change({ threads: upsertThread(isSplit ? upsertThread(threads, other) : threads, thread), threadId: thread.id })
    saveThreads(upsertThread(stored, thread))
  }

  const showCurrent = () => show(find(read().threadId)?.messages ?? [], true)

  function startNew() {
    leave()
    change({ threadId: newThreadId() })
    show([], true)
  }

  function open(id: string) {
    // The conversation on the screen stays as it is, with the answer that may be arriving.
    if (id === read().threadId || !find(id)) return
    leave()
    change({ threadId: id })
    showCurrent()
  }

  function remove(id: string) {
    if (id === read().threadId) startNew()
    change({ threads: read().threads.filter(thread => thread.id !== id) })
    saveThreads(readThreads().filter(thread => thread.id !== id))
    void dropSparePhotos()
  }

  /** Changes a conversation that isn't on the screen any more, such as by the late reply to a quiz answer. */
  function changeOther(id: string, update: (messages: ChatMessage[]) => ChatMessage[]) {
    const thread = find(id)
    if (!thread) return
    const changed = { ...thread, messages: update(thread.messages) }
    change({ threads: upsertThread(read().threads, changed) })
    saveThreads(upsertThread(readThreads(), changed))
  }

  /** Takes over what another window saved. */
  function adopt() {
    const { threadId } = read()
    const current = find(threadId)
    const stored = readThreads().map(thread => withPhotosOf(thread, find(thread.id)))
    const next = stored.find(({ id }) => id === threadId)
    const isNewer = next && !isBusy() && isAhead(next, current)
    const kept = isNewer ? next : current
    change({ threads: kept ? upsertThread(stored, kept) : stored })
    if (isNewer) show(next.messages, false)
  }

  return { store, showCurrent, record, startNew, open, remove, changeOther, adopt }
}

/** The use of a card changes a conversation without making it the latest. */
const isAhead = (next: ChatThread, current: ChatThread | undefined) =>
  !current ||
  next.updatedAt > current.updatedAt ||
  (next.updatedAt === current.updatedAt && JSON.stringify(next.messages) !== JSON.stringify(current.messages))

/** What is stored has no photos, so the messages that still have them are kept. */
function withPhotosOf(thread: ChatThread, own: ChatThread | undefined): ChatThread {
  const messages = thread.messages.map(message => {
    const known = message.metadata?.droppedPhotos && own?.messages.find(({ id }) => id === message.id)
    const photos = known ? photosOf(known) : []
    return photos.length ? withPhotos(message, photos) : message
  })
  return { ...thread, messages }
}

/** What the list of conversations tells of this one. */
export function threadFacts(messages: ChatMessage[], mode: TutorMode | null, bookLabel: string | null): ThreadFacts {
  const answer = messages.findLast(({ role }) => role === 'assistant')
  const { questions } = Object(findDataPart(answer, 'quiz')) as { questions?: unknown }
  const { goftar, chapter } = lastUserMessage(messages)?.metadata ?? {}
  return {
    mode: mode ?? undefined,
    book: (mode === 'counsel' ? 'مشاور' : bookLabel) ?? undefined,
    scope: Array.isArray(questions) ? `${toPersianDigits(questions.length)} سؤال` : (goftar ?? chapter),
  }
}
