/*
 * Checks a value of unknown shape against the draft schema and gives null if it doesn't fit or has
 * no sittings.
 */
import { z } from 'zod'
import { customExamSchema } from '../data/examRecords'

const examDraftSchema = customExamSchema.extend({
  op: z.enum(['create', 'edit']).default('create'),
  saved: z.boolean().catch(false),
})
/** An own exam as the tutor proposes it. */
export type ExamDraft = z.output<typeof examDraftSchema>

export function parseExamDraft(value: unknown): ExamDraft | null {
  const draft = examDraftSchema.safeParse(value).data
  return draft?.sittings.length ? draft : null
}
