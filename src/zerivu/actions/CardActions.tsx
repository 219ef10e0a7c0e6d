import { createContext, type ReactNode, useContext } from 'react'
import { canAskAgain, lastUserMessage } from '../chat/messages'
import type { ZerivuChat } from '../chat/useZerivuChat'
import type { Citation } from '../entry/citations'
import type { QuizAnswering } from './useQuizAnswering'

/** What the cards under an answer can do with the tutor around them. */
export interface CardActions extends Pick<ZerivuChat, 'setMessages' | 'send' | 'again'> {
  /** False if the last question had photos that are gone. */
  canAskAgain: boolean
  /** The id of the newest message with a lesson. */
  latestLessonId: string | null
  studentName: string
  /** The layer of the tutor's sheet. What a card opens is 20 above it. */
  layer: number
  onNotice: (text: string) => void
  onOpenCitation: (citation: Citation) => void
  onOpenPlanner: () => void
  answerQuiz: QuizAnswering['answer']
  retryQuiz: QuizAnswering['retryWrong']
}

const CardActionsContext = createContext<CardActions | null>(null)

export const useCardActions = () => useContext(CardActionsContext)

interface ProviderProps
  extends Pick<CardActions, 'studentName' | 'layer' | 'onNotice' | 'onOpenCitation' | 'onOpenPlanner'> {
  chat: Pick<ZerivuChat, 'messages' | 'setMessages' | 'send' | 'again'>
  quiz: Pick<QuizAnswering, 'answer' | 'retryWrong'>
  children: ReactNode
}

/**
 * Stands around the conversation log. The fields are taken apart because the value has to stay the same while an answer
 * streams: otherwise every card would be drawn again with each piece of it.
 */
export function CardActionsProvider({
  chat: { messages, setMessages, send, again },
  quiz: { answer, retryWrong },
  studentName,
  layer,
  onNotice,
  onOpenCitation,
  onOpenPlanner,
  children,
}: ProviderProps) {
  const latestLesson = messages.findLast(({ parts }) => parts.some(({ type }) => type === 'data-lesson'))
  const latestLessonId = latestLesson?.id ?? null
  const isAskable = canAskAgain(lastUserMessage(messages))
  const actions: CardActions = {
    setMessages,
    send,
    again,
    canAskAgain: isAskable,
    latestLessonId,
    studentName,
    layer,
    onNotice,
    onOpenCitation,
    onOpenPlanner,
    answerQuiz: answer,
    retryQuiz: retryWrong,
  }
  return <CardActionsContext value={actions}>{children}</CardActionsContext>
}
