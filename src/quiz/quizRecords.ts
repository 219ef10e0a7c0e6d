import { z } from 'zod'
import { numberOrNull, numberOrZero, off, textOrEmpty, textOrNull } from '@/core/records/fields'

// A quiz comes from the server and is replaced as a whole by each reply. The same question record is used by duels, by
// the quiz after a focus round and by the daily challenge.

/** Says what the student chose or wrote. Each kind of question uses its own fields. */
export const quizResponseSchema = z.object({
  /** A choice: the chosen option. */
  index: z.number().nullish(),
  /** True or false. */
  value: z.boolean().nullish(),
  /** The chosen words, one for each blank. */
  blanks: z.array(z.string()).optional(),
  /** A term of the first column and its partner in the second. */
  pairs: z.array(z.tuple([z.number(), z.number()])).optional(),
  order: z.array(z.number()).optional(),
  text: z.string().optional(),
  /** The photo of an answer sheet that is being sent, as a data URL. */
  image: z.string().optional(),
  /** Set on a graded answer that came with a photo. */
  photo: z.unknown().optional(),
})
export type QuizResponse = z.infer<typeof quizResponseSchema>

const correctAnswerSchema = quizResponseSchema
  .pick({ index: true, value: true, blanks: true, pairs: true, order: true })
  .extend({
    /** The answer of a problem, with its worked solution. */
    answer: z.string().optional(),
    solution: z.array(z.string()).optional(),
  })

const checkSchema = z.object({ met: z.boolean(), text: z.string() })
export type RubricCheck = z.infer<typeof checkSchema>

export const quizAnswerSchema = z.object({
  correct: z.boolean(),
  /** The share of the question's credit, from 0 to 1. */
  score: numberOrZero,
  afarin: numberOrZero,
  /** True when the student has earned the most afarin that a day can bring. */
  capped: off,
  response: quizResponseSchema.nullish(),
  correctAnswer: correctAnswerSchema.nullish(),
  explanation: z.string().nullish(),
  /** Whether each blank, or each place of an ordering, is right. */
  parts: z.array(z.boolean()).nullish(),
  /** The points that an essay was examined for. */
  checks: z.array(checkSchema).nullish(),
  /** Where the solution of a problem went wrong. */
  slip: z.string().nullish(),
})
export type QuizAnswer = z.infer<typeof quizAnswerSchema>

const citationSchema = z.object({
  resourceId: textOrNull,
  title: textOrEmpty,
  /** The printed number, which the student sees. */
  page: numberOrNull,
  /** The page of the file, or null if it can't be opened. */
  filePage: numberOrNull,
})
export type QuizCitation = z.infer<typeof citationSchema>

export const quizQuestionSchema = z.object({
  id: z.string(),
  type: z.string(),
  typeLabel: textOrEmpty,
  /** May hold LaTeX between dollar signs, as every text of a question may. */
  prompt: z.string(),
  payload: z
    .object({
      options: z.array(z.string()).optional(),
      /** The sentence in reading order; each null is a blank. */
      segments: z.array(z.string().nullable()).optional(),
      bank: z.array(z.string()).optional(),
      left: z.array(z.string()).optional(),
      right: z.array(z.string()).optional(),
      items: z.array(z.string()).optional(),
    })
    .nullish()
    .transform(payload => payload ?? {}),
  citation: citationSchema.nullable().default(null),
  /** Null until the question is graded. */
  answer: quizAnswerSchema.nullable().default(null),
})
export type QuizQuestion = z.infer<typeof quizQuestionSchema>

const reviewPlaceSchema = z.object({
  topic: z.string(),
  page: numberOrNull,
  filePage: numberOrNull,
  resourceId: textOrNull,
  /** "wrong", or another value for a question that was partly right. */
  status: z.string(),
})
export type QuizReviewPlace = z.infer<typeof reviewPlaceSchema>

const typeScoreSchema = z.object({ type: z.string(), label: z.string(), score: z.number(), total: z.number() })
export type QuizTypeScore = z.infer<typeof typeScoreSchema>

const analysisSchema = z.object({
  percent: z.number(),
  total: z.number(),
  correct: z.number(),
  wrong: z.number(),
  scoreSum: z.number(),
  durationSeconds: numberOrZero,
  afarin: numberOrZero,
  byType: z.array(typeScoreSchema).default([]),
  /** What the student should read again. */
  review: z.array(reviewPlaceSchema).default([]),
})
export type QuizAnalysis = z.infer<typeof analysisSchema>

export const quizSchema = z.object({
  id: z.string(),
  /** "finished" once every question is graded. */
  status: textOrEmpty,
  questions: z.array(quizQuestionSchema),
  analysis: analysisSchema.nullable().default(null),
  /** The quiz whose wrong questions this one repeats. */
  retryOf: textOrNull,
  scopeLabel: z
    .string()
    .nullish()
    .transform(label => label ?? ''),
})
export type Quiz = z.infer<typeof quizSchema>

/** The index of the first question without an answer, or of the last one when all are answered. */
export function firstOpenQuestion({ questions }: Pick<Quiz, 'questions'>) {
  const open = questions.findIndex(({ answer }) => !answer)
  return open >= 0 ? open : Math.max(0, questions.length - 1)
}
