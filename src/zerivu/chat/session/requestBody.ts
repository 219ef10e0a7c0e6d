import { getReplaySessionIds } from '@/core/telemetry/telemetry'
import { dataKinds } from '../dataKinds'
import { type ChatMessage, windowMessages } from '../messages'
import type { ChatContext } from '../questionContext'
import type { AnswerSpeed, TutorMode } from '../tutorTables'

/** How the tutor is set while a question is asked. Null stands for a choice that the student doesn't have. */
export interface TutorSettings {
  speed: AnswerSpeed | null
  mode: TutorMode | null
  /** True if answers may bring widgets. */
  widgets: boolean
  /** What the counsellor plans for. */
  goal: string | null
}

/** What a request asks for, besides the conversation. */
export interface ChatTurn {
  /** "regenerate-message" asks the last question again. */
  trigger: 'submit-message' | 'regenerate-message'
  action: 'chat' | 'quiz'
  requestId: string
  context?: ChatContext
  speed?: AnswerSpeed
  /** The questions of a photo that the student ticked. */
  pick?: string[]
}

/** The cards that this app can draw, by the names that the server has for them. */
const chatCardKinds = (settings: TutorSettings) =>
  Object.values(dataKinds).flatMap(({ announced }) =>
    announced && (announced.when === 'always' || settings[announced.when]) ? announced.names : [],
  )

/** Fields without a value are left out when the body is written as JSON. */
export function chatRequestBody(
  { trigger, action, requestId, context, speed, pick }: ChatTurn,
  settings: TutorSettings,
  messages: readonly ChatMessage[],
  conversationId: string,
) {
  const { mode, goal } = settings
  return {
    id: 'zerivu',
    messages: windowMessages(messages),
    trigger,
    context,
    action,
    speed: action === 'quiz' ? undefined : speed,
    mode: mode ?? undefined,
    goal: (mode === 'counsel' && goal) || undefined,
    requestId,
    conversationId,
    clarity: getReplaySessionIds() ?? undefined,
    cards: chatCardKinds(settings),
    pick: pick?.length ? pick : undefined,
  }
}

export type ChatRequestBody = ReturnType<typeof chatRequestBody>
