import { z } from 'zod'
import { rewardItemSchema } from '@/core/session/records'

// What the tutor remembers of a student. The records are read with defaults, so that one missing field takes down neither
// the memory page nor the profile.

const text = z.string().default('')
const optionalText = z.string().nullish()
const texts = z.array(z.string()).default([])
const count = z.int().min(0).catch(0)
const flag = z.boolean().default(false)

const memoryFactSchema = z.object({
  id: z.coerce.string(),
  text,
  /** From 0 to 1. */
  confidence: z.number().default(0),
  /** How often the tutor has used it. */
  times_used: count,
})
export type MemoryFact = z.infer<typeof memoryFactSchema>

const questionShape = {
  dimension: z.string(),
  title: text,
  question: text,
  /** Why the tutor asks. */
  why: optionalText,
  /** The student's own words, on which a guess rests. */
  quote: optionalText,
  options: z.array(z.object({ id: z.string(), label: text })).default([]),
  multi: flag,
  /** The most options that may be picked at once. */
  max_pick: z.int().min(1).catch(1),
}
export type MemoryOption = z.infer<typeof questionShape.options>[number]

/** What the memory holds on one subject, such as the student's goal. */
const memoryTraitSchema = z.object({
  ...questionShape,
  /** Empty while nothing is known. */
  values: texts,
  labels: texts,
  /** True while the student hasn't confirmed the values. */
  guess: flag,
  source_label: optionalText,
})
export type MemoryTrait = z.infer<typeof memoryTraitSchema>

const knowMeCardSchema = z.object({
  ...questionShape,
  /** "confirm" asks whether a guess is right. Anything else is a plain question. */
  kind: text,
  guess_labels: texts,
  /** What the answer earns. */
  afarin: count,
  /** What changes with the answer. */
  effect: optionalText,
})
export type KnowMeCard = z.infer<typeof knowMeCardSchema>

const studyTypeSchema = z.object({
  id: z.string(),
  name: text,
  tagline: text,
  icon: text,
  tone: text,
  superpower: text,
  /** What this type should watch out for. */
  watch: text,
  /** What the tutor does for this type. */
  zerivu: texts,
})
export type StudyType = z.infer<typeof studyTypeSchema>

const studyTypeInfoSchema = z.object({
  /** Null while too little is known. */
  persona: studyTypeSchema.nullable().default(null),
  /** How many answers a type takes, and how many there are. */
  need: count,
  have: count,
  /** True when the student chose the type. */
  picked: flag,
  badge: z.object({ icon: text, label: text }).nullish(),
  second: z.object({ name: text }).nullish(),
  all: z.array(studyTypeSchema).default([]),
})
export type StudyTypeInfo = z.infer<typeof studyTypeInfoSchema>

const factListSchema = z.array(memoryFactSchema).default([])

export const memoryProfileSchema = z.object({
  total: count,
  known: count,
  guesses: z.array(memoryTraitSchema).default([]),
  persona: studyTypeInfoSchema.default(() => studyTypeInfoSchema.parse({})),
  groups: z
    .array(
      z.object({
        id: z.string(),
        title: text,
        items: z.array(memoryTraitSchema).default([]),
        facts: factListSchema,
      }),
    )
    .default([]),
  other_facts: factListSchema,
  /** Whether short questions are asked in the chat and at home. */
  cards: flag,
  /** Whether the tutor learns from the conversations. */
  learning: flag,
})
export type MemoryProfile = z.infer<typeof memoryProfileSchema>

export const memoryFactsSchema = z.object({ facts: factListSchema })
export const knowMeCardsSchema = z.object({ cards: z.array(knowMeCardSchema).default([]) })

/** An answer to a change. Some changes have no body. */
export const memoryReplySchema = z.object({ rewards: z.array(rewardItemSchema).default([]) }).catch({ rewards: [] })
export type MemoryReply = z.infer<typeof memoryReplySchema>
