import { create } from 'zustand'
import { useNavStack } from '@/core/nav/navStack'

/** A question that a screen puts to the tutor. */
export interface TutorAsk {
  text: string
  /** Differs from that of the ask before, so that the same text can be asked twice. */
  key: number
  mode: 'counsel' | 'lesson'
  /** The text waits in the composer instead of being sent. */
  draft: boolean
}

interface TutorDesk {
  /** The composer's text. */
  draft: string
  /** Every change asks for a fresh conversation. */
  newChatKey: number
  ask: TutorAsk | null
}

/** What the screens lay ready for the tutor, who takes it up when opened. */
export const useTutorDesk = create<TutorDesk>()(() => ({ draft: '', newChatKey: 0, ask: null }))

const { getState: read, setState: change } = useTutorDesk
const openAi = (bookId: string | null) => useNavStack.getState().openAi(bookId)

export function openTutorFresh(bookId: string | null) {
  change({ newChatKey: read().newChatKey + 1 })
  openAi(bookId)
}

export function openTutorWithDraft(draft: string) {
  change({ draft })
  openTutorFresh(null)
}

export function askCounsel(text: string, draft: boolean) {
  change({ ask: { text, key: (read().ask?.key ?? 0) + 1, mode: 'counsel', draft } })
  openAi(null)
}
