import { createContext, useContext } from 'react'
import type { ChatFilePart } from '../chat/messages'
import type { MistakesReview, QuestionOrigin } from './mistakes'

export type CardProgress = object | ((state: object) => object)

/** What a card inside an answer can do with the conversation around it. */
export interface CardHost {
  /** Asks the tutor, as the student's own message. */
  send: (text: string, photos?: ChatFilePart[]) => void
  /** Merges the fields into the card's progress, which is saved with its message. A function gets what is there by then. */
  update: (messageId: string, cardId: string, progress: CardProgress) => void
  /** True while an answer is on its way, so that nothing can be sent. */
  busy: boolean
  /** The price of a question with a photo. */
  photoCost: number
  /** Where in the book the question before this message was asked. */
  origin: (messageId: string) => QuestionOrigin
  review: MistakesReview
}

export const CardHostContext = createContext<CardHost | null>(null)

/** Returns null outside the tutor. */
export const useCardHost = () => useContext(CardHostContext)
