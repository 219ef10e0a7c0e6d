import { z } from 'zod'
import { exactlyTrue, filledText, optionalNumber, optionalText, validItems } from './partFields'

const why = filledText.optional().catch(undefined)

const optionSchema = z.object({ id: z.string(), label: z.string() })
const questionFields = {
  question: z.string().catch(''),
  options: z.array(optionSchema),
  /** The question has to be answered. */
  need: exactlyTrue,
  /** Several options may be chosen. */
  multi: exactlyTrue,
  /** How many of them; without it as many as there are. */
  max_pick: optionalNumber,
}

const intakeQuestionSchema = z.object({
  /** The trait of the student that the answer describes, such as "goal.focus". */
  dimension: z.string(),
  ...questionFields,
  /** The options that are known from the student's memory. */
  values: z.array(z.string()).optional().catch(undefined),
})

const reportQuestionSchema = z.object({ id: z.string(), ...questionFields, subject: optionalText })

const reportSubjectSchema = z.object({
  name: z.string(),
  id: optionalText,
  total: optionalNumber,
  right: optionalNumber,
  wrong: optionalNumber,
  blank: optionalNumber,
  percent: optionalNumber,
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
    day: optionalText,
    examId: optionalText,
  }),
  /** A report card as the counsellor read it, with questions about it. */
  z.object({
    type: z.literal('report-check'),
    exam: z.string().catch(''),
    subjects: validItems(reportSubjectSchema).refine(subjects => subjects.length > 0),
    taraz: optionalNumber,
    rank: optionalNumber,
    questions: validItems(reportQuestionSchema).refine(questions => questions.length > 0),
    sent: exactlyTrue,
    /** The chosen options, by question. */
    answers: z.record(z.string(), z.array(z.string())).optional().catch(undefined),
  }),
  /** Questions to answer before a plan is written. */
  z.object({
    type: z.literal('intake'),
    why,
    questions: validItems(intakeQuestionSchema).refine(questions => questions.length > 0),
    sent: exactlyTrue,
  }),
])
export type CounselWidget = z.output<typeof widgetSchema>

const partSchema = z.object({ items: validItems(widgetSchema) })

/** Reads the widgets of an answer. Those that can't be drawn are dropped. */
export const parseCounselWidgets = (data: unknown): CounselWidget[] => partSchema.safeParse(data).data?.items ?? []
