import { z } from 'zod'
import { avatarFieldSchema, avatarSchema } from '@/avatar/data/avatar'
import { quizAnswerSchema, quizQuestionSchema, quizResponseSchema } from '@/quiz/quizRecords'

// The server owns every duel: it deals the questions, runs the clocks, grades and decides whose turn it is. These records
// say what it shows to one of the two students.

export const duelReactions = ['clap', 'fire', 'wow', 'sweat', 'handshake'] as const
export type DuelReaction = (typeof duelReactions)[number]

export const duelReactionEmoji: Record<DuelReaction, string> = {
  clap: '👏',
  fire: '🔥',
  wow: '😮',
  sweat: '😅',
  handshake: '🤝',
}

const playerSchema = z.object({
  score: z.number(),
  correct: z.number(),
  /** How many questions this side has answered. */
  played: z.number(),
  reaction: z.enum(duelReactions).nullable().catch(null),
  avatar: avatarFieldSchema,
})
export type DuelPlayer = z.infer<typeof playerSchema>

const duelSummarySchema = z.object({
  id: z.string(),
  status: z.enum(['active', 'finished', 'declined', 'expired']),
  origin: z.string(),
  myTurn: z.boolean(),
  turnDeadline: z.string().nullable(),
  /** The rounds that are to be played now. There are two when the opponent's round comes before a new one. */
  turnRounds: z.array(z.number()),
  createdAt: z.string().nullable(),
  finishedAt: z.string().nullable(),
  /** The book's id in the catalogue. */
  bookId: z.number().nullable(),
  bookLabel: z.string(),
  scopeLabel: z.string(),
  /** The student made this duel. */
  challenger: z.boolean(),
  me: playerSchema,
  opponent: playerSchema.extend({ firstName: z.string() }),
  /** From the student's side; null while the duel is undecided. */
  result: z.enum(['win', 'lose', 'draw']).nullable(),
  /** Who lost by letting a turn run out. */
  forfeit: z.enum(['me', 'opponent']).nullable(),
  /** What this duel has brought the student. */
  afarin: z.number(),
  /** The student is invited and has not accepted yet. */
  canDecline: z.boolean(),
  questionSeconds: z.number(),
  trueFalseSeconds: z.number().optional(),
})
export type DuelSummary = z.infer<typeof duelSummarySchema>

const answerSchema = z.object({
  response: quizResponseSchema.nullable().catch(null),
  correct: z.boolean(),
  points: z.number(),
  timedOut: z.boolean(),
})
export type DuelAnswer = z.infer<typeof answerSchema>

const { shape } = quizQuestionSchema

// One odd field of one question must not cost the student the whole duel, so only the id is required.
const dealtQuestionSchema = quizQuestionSchema.extend({
  type: shape.type.catch(''),
  typeLabel: shape.typeLabel.catch(''),
  prompt: shape.prompt.catch(''),
  payload: shape.payload.catch({}),
  citation: shape.citation.catch(null),
  answer: quizAnswerSchema.nullable().default(null).catch(null),
})

const placeSchema = z.object({
  /** From 1 to 9. */
  position: z.number(),
  round: z.number(),
  /** Null while the server withholds the question. */
  question: dealtQuestionSchema.nullable(),
  me: answerSchema.nullable(),
  /** Null too while the student, who has not answered this question yet, may not see it. */
  opponent: answerSchema.nullable(),
  opponentPlayed: z.boolean(),
})
/** One of the nine places of a duel, which need not show its question yet. */
export type DuelQuestion = z.infer<typeof placeSchema>

export const duelDetailSchema = duelSummarySchema.extend({ questions: z.array(placeSchema) })
export type DuelDetail = z.infer<typeof duelDetailSchema>

export const duelListSchema = z.object({
  yourTurn: z.array(duelSummarySchema),
  waiting: z.array(duelSummarySchema),
  finished: z.array(duelSummarySchema),
  startedToday: z.number(),
  dailyMax: z.number(),
  enabled: z.boolean(),
  /** What the next duel costs now, in velmor: 0 while a free one is left today. */
  price: z.number().catch(0),
  /** What a duel costs once the free ones of the day are used. */
  cost: z.number().catch(0),
  secondsMcq: z.number().catch(25),
  secondsTrueFalse: z.number().catch(15),
  freeDaily: z.number().catch(0),
  openLeft: z.number().catch(3),
  winAfarin: z.number().catch(0),
  drawAfarin: z.number().catch(0),
  /** The fewest correct answers that earn the reward. */
  minCorrect: z.number().catch(0),
  myAvatar: avatarSchema.nullable().catch(null),
})
export type DuelList = z.infer<typeof duelListSchema>

export const duelTurnSchema = z.object({
  done: z.boolean(),
  question: dealtQuestionSchema.nullable().default(null),
  round: z.number().optional(),
  index: z.number().optional(),
  count: z.number().optional(),
  /** The whole time for this question. */
  seconds: z.number().optional(),
  /** What is left of it: the clock began when the question was first dealt. */
  remaining: z.number().optional(),
  deadline: z.string().optional(),
  duel: duelDetailSchema.nullable().default(null),
})
export type DuelTurn = z.infer<typeof duelTurnSchema>

export const duelAnswerReplySchema = z.object({
  question: dealtQuestionSchema,
  points: z.number(),
  timedOut: z.boolean(),
  /** What the opponent answered to this question, now that it may be shown. */
  opponent: answerSchema.nullable().default(null),
  duel: duelDetailSchema,
})
export type DuelAnswerReply = z.infer<typeof duelAnswerReplySchema>

const friendSchema = z.object({
  ref: z.string(),
  firstName: z.string(),
  avatar: avatarFieldSchema,
  /** The duel that the two are playing. */
  activeDuelId: z.string().nullable().catch(null),
})
export type DuelFriend = z.infer<typeof friendSchema>
export const duelFriendsSchema = z.array(friendSchema)

export const duelCodeSchema = z.object({ code: z.string(), link: z.string().catch('') })

export const duelCodeOwnerSchema = z.object({
  code: z.string(),
  firstName: z.string(),
  avatar: avatarSchema.nullable().catch(null),
})
export type DuelCodeOwner = z.infer<typeof duelCodeOwnerSchema>

/** The students whose invitations are blocked. */
export const duelBlocksSchema = z.array(z.object({ id: z.string(), firstName: z.string() }))

/** At most one of `presenceId`, `code` and `friend` is set, and `random` is true when none is. */
export interface CreateDuelRequest {
  bookId: number
  /** A chapter or a lesson of the book's outline. With null the server picks a chapter. */
  topicId: string | null
  /** Somebody in the study room. */
  presenceId: string | null
  code: string | null
  /** The friend's `ref`. */
  friend: string | null
  random: boolean
}
