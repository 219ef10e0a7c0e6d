import { createContext, type ReactNode, useContext } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { lastUserMessage } from '../chat/messages'
import { canAskAgain } from '../chat/photoQuestion'
import type { ZerivuChat } from '../chat/useZerivuChat'
import type { CounselOffer } from '../counsel/counselCardRecords'
import type { Citation } from '../entry/citations'
import type { TutorPlace, TutorTopic } from '../entry/tutorProps'
import type { QuizAnswering } from './useQuizAnswering'

/** What the cards under an answer can do with the tutor around them. */
export interface CardActions extends Pick<ZerivuChat, 'setMessages' | 'send' | 'again' | 'faster'> {
  /** What the last question, which was refused, costs with a fast answer. Null if there is no cheaper one. */
  fastCost: number | null
  /** What the reading of an essay costs, as the student reads it. */
  essayPrice: string
  /** False if the last question is about photos that aren't there. */
  canAskAgain: boolean
  /** The ids of the questions whose photos are being read from the device. */
  soughtPhotos: readonly string[]
  /** Tells whether the message belongs to the conversation that the student sees by now. */
  isShown: (messageId: string) => boolean
  /** It stays the same when the question is asked again. */
  lastQuestionId: string | null
  /** The id of the newest message with a lesson. */
  latestLessonId: string | null
  studentName: string
  /** The book that the tutor answers from, by its id in the catalogue, and its outline. */
  bookId: number | null
  topics: TutorTopic[]
  /** The lowest z-index for the sheets that cards open. */
  layer: number
  onNotice: (text: string) => void
  onOpenCitation: (citation: Citation) => void
  onOpenPlanner: () => void
  onOpenPlace: (place: TutorPlace) => void
  counsel: CounselActions
  answerQuiz: QuizAnswering['answer']
  retryQuiz: QuizAnswering['retryWrong']
}

interface CounselActions {
  /** The student is in a conversation with the counsellor. */
  isOn: boolean
  /** What a message to the counsellor costs, in velmor. */
  cost: number
  /** Begins a conversation with the counsellor, with the offer's text in the composer. */
  followOffer: (offer: CounselOffer) => void
  /** Begins to ask the tutor for a podcast. */
  askPodcast: () => void
}

const CardActionsContext = createContext<CardActions | null>(null)

export const useCardActions = () => useContext(CardActionsContext)

interface ProviderProps
  extends Pick<
    CardActions,
    | 'fastCost'
    | 'essayPrice'
    | 'studentName'
    | 'bookId'
    | 'topics'
    | 'layer'
    | 'onNotice'
    | 'onOpenCitation'
    | 'onOpenPlanner'
    | 'onOpenPlace'
  > {
  chat: Pick<ZerivuChat, 'messages' | 'setMessages' | 'send' | 'again' | 'faster' | 'soughtPhotos'>
  quiz: Pick<QuizAnswering, 'answer' | 'retryWrong'>
  counsel: CounselActions
  children: ReactNode
}

/**
 * Stands around the conversation log. The fields are taken apart because the value has to stay the same while an answer
 * streams: otherwise every card would be drawn again with each piece of it.
 */
export function CardActionsProvider({
  chat: { messages, setMessages, send, again, faster, soughtPhotos },
  quiz: { answer, retryWrong },
  fastCost,
  essayPrice,
  studentName,
  bookId,
  topics,
  layer,
  onNotice,
  onOpenCitation,
  onOpenPlanner,
  onOpenPlace,
  counsel: { isOn, cost, followOffer, askPodcast },
  children,
}: ProviderProps) {
  const latestLesson = messages.findLast(({ parts }) => parts.some(({ type }) => type === 'data-lesson'))
  const latestLessonId = latestLesson?.id ?? null
  const lastQuestionId = lastUserMessage(messages)?.id ?? null
  const isAskable = canAskAgain(messages)
  const isShown = useLatestCallback((messageId: string) => messages.some(({ id }) => id === messageId))
  const actions: CardActions = {
    setMessages,
    send,
    again,
    faster,
    fastCost,
    essayPrice,
    canAskAgain: isAskable,
    soughtPhotos,
    isShown,
    lastQuestionId,
    latestLessonId,
    studentName,
    bookId,
    topics,
    layer,
    onNotice,
    onOpenCitation,
    onOpenPlanner,
    onOpenPlace,
    counsel: { isOn, cost, followOffer, askPodcast },
    answerQuiz: answer,
    retryQuiz: retryWrong,
  }
  return <CardActionsContext value={actions}>{children}</CardActionsContext>
}
