import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useStore } from 'zustand'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import type { ChatMessage } from './messages'
import { type ChatHost, createChatSession } from './session/chatSession'
import { useChatThreads } from './useChatThreads'

export type { ZerivuSendInput } from './session/questions'

type MessagesChange = ChatMessage[] | ((messages: ChatMessage[]) => ChatMessage[])

/** The conversation that the tutor's panel shows. It lasts as long as the panel is mounted, open or closed. */
export function useZerivuChat(host: ChatHost) {
  const cache = useQueryClient()
  const readHost = useLatestCallback(() => host)
  const [session] = useState(() => createChatSession(cache, readHost))
  useEffect(session.watch, [session])
  const { send, again, askLost, deeper, faster, stop } = session
  const state = useStore(session.store)
  const threads = useChatThreads(session.threads)
  return {
    ...state,
    /** True while a question waits for its answer or the answer streams. */
    busy: state.status === 'submitted' || state.status === 'streaming',
    threads,
    /**
     * Changes the conversation of this render. A reply that comes after the student has opened another one thus still
     * reaches its own.
     */
    setMessages: (next: MessagesChange) =>
      session.changeMessages(threads.threadId, typeof next === 'function' ? next : () => next),
    send,
    again,
    askLost,
    deeper,
    faster,
    stop,
  }
}

export type ZerivuChat = ReturnType<typeof useZerivuChat>
