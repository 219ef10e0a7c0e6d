import { z } from 'zod'
import {
  lenientFlag,
  lenientItems,
  lenientOptionalNumber,
  lenientOptionalText,
  lenientText,
} from '@/core/records/lenientFields'
import { filledText } from './partFields'

const why = filledText.optional().catch(undefined)

const optionSchema = z.object({ id: z.string(), label: z.string() })
const questionFields = {
  question: lenientText,
  options: z.array(optionSchema),
  /** The question has to be answered. */
  need: lenientFlag,
  /** Several options may be chosen. */
  multi: lenientFlag,
  /** How many of them; without it as many as there are. */
  max_pick: lenientOptionalNumber,
}

const intakeQuestionSchema = z.object({
  /** The trait of the student that the answer describes, such as "goal.focus". */
  dimension: z.string(),
  ...questionFields,
  /** The options that are known from the student's memory. */
  values: z.array(z.string()).optional().catch(undefined),
})

const reportQuestionSchema = z.object({ id: z.string(), ...questionFields, subject: lenientOptionalText })

const reportSubjectSchema = z.object({
  name: z.string(),
  id: lenientOptionalText,
  total: lenientOptionalNumber,
  right: lenientOptionalNumber,
  wrong: lenientOptionalNumber,
  blank: lenientOptionalNumber,
  percent: lenientOptionalNumber,
})

const widgetSchema = z.discriminatedUnion('type', [
  z.object({
    type: z.literal('music'),
    mood: z.enum(['lofi', 'piano', 'rain', 'nature', 'cafe', 'ambient']).catch('lofi'),
    why,
  }),
  z.object({
    type: z.literal('app'),
    target: z.enum(['timer', 'focus', 'planner', 'exam', 'room', 'duels', 'memory', 'library']),
    why,
    day: lenientOptionalText,
    examId: lenientOptionalText,
  }),
  /** A report card as the counsellor read it, with questions about it. */
  z.object({
    type: z.literal('report-check'),
    exam: lenientText,
    subjects: lenientItems(reportSubjectSchema).refine(subjects => subjects.length > 0),
    taraz: lenientOptionalNumber,
    rank: lenientOptionalNumber,
    questions: lenientItems(reportQuestionSchema).refine(questions => questions.length > 0),
    sent: lenientFlag,
    /** The chosen options, by question. */
    answers: z.record(z.string(), z.array(z.string())).optional().catch(undefined),
  }),
  /** Questions to answer before a plan is written. */
  z.object({
    type: z.literal('intake'),
    why,
    questions: lenientItems(intakeQuestionSchema).refine(questions => questions.length > 0),
    sent: lenientFlag,
  }),
])
export type CounselWidget = z.output<typeof widgetSchema>

const partSchema = z.object({ items: lenientItems(widgetSchema) })

/** Reads the widgets of an answer. Those that can't be drawn are dropped. */
export const parseCounselWidgets = (data: unknown): CounselWidget[] => partSchema.safeParse(data).data?.items ?? []
