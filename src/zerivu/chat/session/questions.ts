import type { ComposerBox } from '../../composer/useComposerBox'
import { type ChatFilePart, type ChatMessage, newMessageId, newRequestId } from '../messages'
import {
  type AskedFigure,
  buildChatContext,
  type ChatContext,
  type ChatMessageMetadata,
  contextFromMetadata,
  type FigureMode,
  figureChatContext,
  type QuestionScope,
  questionMetadata,
} from '../questionContext'
import type { AnswerSpeed } from '../tutorTables'
import type { ChatTurn } from './requestBody'

export interface ZerivuSendInput {
  text: string
  /** For replies only. A question from the composer takes the composer's photos. */
  files?: ChatFilePart[]
  /** A reply is sent by a card or another screen. It leaves alone what the student has in the composer. */
  reply?: boolean
  /** Takes the place of the composer's scope. */
  scope?: QuestionScope
  /** The questions of a photo that the student ticked. */
  pick?: string[]
  action?: 'quiz'
  figure?: { figure: AskedFigure; mode: FigureMode }
}

/** The part of the composer that a question is made of. */
export type QuestionBox = Pick<ComposerBox, 'files' | 'quote' | 'scope' | 'clear'>

interface QuestionPlace {
  box: QuestionBox
  bookLabel: string | null
  speed: AnswerSpeed | null
}

interface Question {
  message: ChatMessage
  turn: ChatTurn
}

const quoteQuestion = 'این بخش رو برام ساده توضیح بده.'

/** Returns the student's message with its request, or null if there is nothing to ask. */
export function makeQuestion(input: ZerivuSendInput, place: QuestionPlace): Question | null {
  if (input.figure) return askAboutFigure(input.text, input.figure, place)
  const { box, bookLabel, speed } = place
  const { reply = false, action = 'chat', pick } = input
  const typed = input.text.trim()
  const files = reply ? (input.files ?? []) : box.files.map(({ part }) => part)
  const quote = reply ? null : box.quote
  if (!typed && (reply || (!files.length && !quote))) return null

  const scope = input.scope ?? box.scope
  const text = typed || (quote ? quoteQuestion : '')
  const context = buildChatContext(bookLabel, scope, quote)
  const metadata: ChatMessageMetadata = {
    ...questionMetadata(scope, quote),
    ...(reply && pick && { pick }),
    ...(input.action && { action: input.action }),
  }
  return question(text, files, metadata, {
    action,
    context,
    pick: reply ? pick : undefined,
    speed: action === 'quiz' ? undefined : (speed ?? undefined),
  })
}

function askAboutFigure(
  text: string,
  { figure, mode }: NonNullable<ZerivuSendInput['figure']>,
  { box, bookLabel, speed }: QuestionPlace,
) {
  const { id, caption, page, resourceId } = figure
  const metadata: ChatMessageMetadata = {
    figure: { id, caption, mode },
    ...(page !== null && { page, ...(resourceId && { resourceId }) }),
  }
  const context = figureChatContext(buildChatContext(bookLabel, box.scope), figure, mode)
  return question(text, [], metadata, { action: 'chat', context, speed: speed ?? undefined })
}

function question(
  text: string,
  files: ChatFilePart[],
  about: ChatMessageMetadata,
  more: Omit<ChatTurn, 'trigger' | 'requestId'>,
): Question {
  const requestId = newRequestId()
  const { speed } = more
  const message: ChatMessage = {
    id: newMessageId(),
    role: 'user',
    parts: [...files, { type: 'text', text }],
    metadata: { ...about, requestId, ...(speed && { speed }) },
  }
  return { message, turn: { ...more, trigger: 'submit-message', requestId } }
}

/** The context of a question that is asked again, read from its message. */
export function repeatedContext(
  metadata: ChatMessageMetadata,
  { box, bookLabel }: QuestionPlace,
): ChatContext | undefined {
  const { figure, page = null, resourceId = null } = metadata
  if (!figure?.id) return contextFromMetadata(bookLabel, metadata)
  const { id, caption = '', mode } = figure
  const asked = { id, caption, page, resourceId }
  return figureChatContext(buildChatContext(bookLabel, box.scope), asked, mode === 'konkur' ? 'konkur' : 'simple')
}

/** Changes the metadata of the last question. A field that is undefined is removed. */
export function changeQuestion(messages: ChatMessage[], change: Partial<ChatMessageMetadata>): ChatMessage[] {
  const index = messages.findLastIndex(({ role }) => role === 'user')
  const question = messages[index]
  if (!question) return messages
  const metadata = Object.entries({ ...question.metadata, ...change }).filter(([, value]) => value !== undefined)
  return messages.with(index, { ...question, metadata: Object.fromEntries(metadata) })
}
