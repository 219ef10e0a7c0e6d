import { z } from 'zod'
import { off, text, textOrEmpty, texts } from '@/core/records/fields'
import { lenientCount } from '@/core/records/lenientFields'
import { rewardItemSchema } from '@/core/session/records'

// What the tutor remembers of a student. The records are read with defaults, so that one missing field takes down neither
// the memory page nor the profile.

const memoryFactSchema = z.object({
  id: z.coerce.string(),
  text: textOrEmpty,
  /** From 0 to 1. */
  confidence: z.number().default(0),
  /** How often the tutor has used it. */
  times_used: lenientCount,
})
export type MemoryFact = z.infer<typeof memoryFactSchema>

const questionShape = {
  dimension: text,
  title: textOrEmpty,
  question: textOrEmpty,
  /** Why the tutor asks. */
  why: text.nullish(),
  /** The student's own words, on which a guess rests. */
  quote: text.nullish(),
  options: z.array(z.object({ id: text, label: textOrEmpty })).default([]),
  multi: off,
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
  guess: off,
  source_label: text.nullish(),
})
export type MemoryTrait = z.infer<typeof memoryTraitSchema>

const knowMeCardSchema = z.object({
  ...questionShape,
  /** "confirm" asks whether a guess is right. Anything else is a plain question. */
  kind: textOrEmpty,
  guess_labels: texts,
  /** What the answer earns. */
  afarin: lenientCount,
  /** What changes with the answer. */
  effect: text.nullish(),
})
export type KnowMeCard = z.infer<typeof knowMeCardSchema>

const studyTypeSchema = z.object({
  id: text,
  name: textOrEmpty,
  tagline: textOrEmpty,
  icon: textOrEmpty,
  tone: textOrEmpty,
  superpower: textOrEmpty,
  /** What this type should watch out for. */
  watch: textOrEmpty,
  /** What the tutor does for this type. */
  zerivu: texts,
})
export type StudyType = z.infer<typeof studyTypeSchema>

const studyTypeInfoSchema = z.object({
  /** Null while too little is known. */
  persona: studyTypeSchema.nullable().default(null),
  /** How many answers a type takes, and how many there are. */
  need: lenientCount,
  have: lenientCount,
  /** True when the student chose the type. */
  picked: off,
  badge: z.object({ icon: textOrEmpty, label: textOrEmpty }).nullish(),
  second: z.object({ name: textOrEmpty }).nullish(),
  all: z.array(studyTypeSchema).default([]),
})
export type StudyTypeInfo = z.infer<typeof studyTypeInfoSchema>

const factListSchema = z.array(memoryFactSchema).default([])

export const memoryProfileSchema = z.object({
  total: lenientCount,
  known: lenientCount,
  guesses: z.array(memoryTraitSchema).default([]),
  persona: studyTypeInfoSchema.default(() => studyTypeInfoSchema.parse({})),
  groups: z
    .array(
      z.object({
        id: text,
        title: textOrEmpty,
        items: z.array(memoryTraitSchema).default([]),
        facts: factListSchema,
      }),
    )
    .default([]),
  other_facts: factListSchema,
  /** Whether short questions are asked in the chat and at home. */
  cards: off,
  /** Whether the tutor learns from the conversations. */
  learning: off,
})
export type MemoryProfile = z.infer<typeof memoryProfileSchema>

export const memoryFactsSchema = z.object({ facts: factListSchema })
export const knowMeCardsSchema = z.object({ cards: z.array(knowMeCardSchema).default([]) })

/** An answer to a change. Some changes have no body. */
export const memoryReplySchema = z.object({ rewards: z.array(rewardItemSchema).default([]) }).catch({ rewards: [] })
export type MemoryReply = z.infer<typeof memoryReplySchema>
