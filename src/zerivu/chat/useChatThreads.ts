import { useStore } from 'zustand'
import type { ThreadList } from './session/threadList'

/** The saved conversations, and what can be done with them. Changing to another one ends a running answer. */
export function useChatThreads({ store, startNew, open, remove }: ThreadList) {
  return { ...useStore(store), startNew, open, remove }
}

export type ChatThreads = ReturnType<typeof useChatThreads>
