/*
 * Validates the body of a chat request, reads the conversation's text out of it and sets what the
 * answer costs. The inferred types come from the schemas, so the helpers expect a request that has
 * already been parsed. Text passes through textOf, and priceOf builds on the question, photo and
 * quiz-length helpers to choose a single charge.
 */
import { z } from 'zod'
import { writeInDigits } from '@/zerivu/cards/checker/numberWords'
import { costs, quizByCount } from '../economy/rules'
import { ifHurt } from './ifHurt'

/**
 * Loose objects keep keys not listed here; textOf relies on this, since a part's text is
 * undeclared and would otherwise be stripped in parsing.
 */
const messageSchema = z.looseObject({
  role: z.enum(['user', 'assistant']),
  parts: z.array(z.looseObject({ type: z.string() })),
})

const contextSchema = z.object({
  chapter: z.string().optional(),
  chapterId: z.string().optional(),
  goftar: z.string().optional(),
  goftarId: z.string().optional(),
  page: z.number().optional(),
  quote: z.string().max(1200).optional(),
  quotePage: z.number().optional(),
  resourceId: z.string().optional(),
  figureId: z.string().optional(),
  figureCaption: z.string().optional(),
})
export type AskedContext = z.infer<typeof contextSchema>

export const chatRequestSchema = z.object({
  messages: z.array(messageSchema).min(1).max(20),
  trigger: z.enum(['submit-message', 'regenerate-message']),
  context: contextSchema.default({}),
  action: z.enum(['chat', 'quiz']),
  speed: z.enum(['fast', 'deep']).optional(),
  mode: z.enum(['lesson', 'counsel']).optional(),
  goal: z.string().optional(),
  requestId: z.string().min(8),
  conversationId: z.string(),
  cards: z.array(z.string()),
  pick: z.array(z.string()).min(1).optional(),
})
export type ChatRequest = z.infer<typeof chatRequestSchema>
type AskedMessage = z.infer<typeof messageSchema>

/**
 * What a message says. Its last sentence may be for who is hurt: that belongs to no lesson, and its numbers to no
 * exercise.
 */
export const textOf = ({ parts }: AskedMessage) =>
  parts
    .map(part => (part.type === 'text' && typeof part.text === 'string' ? part.text : ''))
    .join(' ')
    .replace(ifHurt, '')
    .trim()

export const questionsIn = ({ messages }: ChatRequest) => messages.filter(({ role }) => role === 'user').map(textOf)

/**
 * Falls back to an empty string because the schema accepts a conversation with no user message.
 */
export const questionIn = (request: ChatRequest) => questionsIn(request).at(-1) ?? ''

/** What the tutor has said in this conversation. */
export const toldIn = ({ messages }: ChatRequest) =>
  messages
    .filter(({ role }) => role === 'assistant')
    .map(textOf)
    .join('\n')

export const lastAnswer = ({ messages }: ChatRequest) => messages.findLast(({ role }) => role === 'assistant')

export function hasPhoto({ messages }: ChatRequest) {
  // Only the latest user message counts, so a photo sent with an earlier question does not make a
  // follow-up an image chat.
  const question = messages.findLast(({ role }) => role === 'user')
  return question?.parts.some(({ type }) => type === 'file') ?? false
}

/** What each further question of one photo costs. */
export const furtherQuestionPrice = 5

export function quizLength(question: string) {
  // The pattern needs digits, hence writeInDigits first. With no match, Number(undefined) gives
  // NaN, which is no key of the table, so the length becomes 5.
  const wanted = Number(/(\d+) ?(?:تا )?(?:س[ؤو]ال|تست)/.exec(writeInDigits(question))?.[1])
  return wanted in quizByCount ? (wanted as keyof typeof quizByCount) : 5
}

/** The name under which an answer is charged, and its price. */
export function priceOf(request: ChatRequest): { action: string; price: number } {
  const { action, speed, mode, pick } = request
  if (action === 'quiz') return { action: 'quiz', price: quizByCount[quizLength(questionIn(request))] }
  // The first question is covered by the base price: three picks cost costs.image_chat + 2 * 5.
  // The schema's min(1) keeps the multiplier from going negative.
  if (pick) return { action: 'image_chat', price: costs.image_chat + (pick.length - 1) * furtherQuestionPrice }
  if (hasPhoto(request)) return { action: 'image_chat', price: costs.image_chat }
  if (mode === 'counsel') return { action: 'counsel', price: costs.counsel }
  return speed === 'deep' ? { action: 'chat_deep', price: costs.chat_deep } : { action: 'chat', price: costs.chat }
}
