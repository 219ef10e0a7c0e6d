import { z } from 'zod'
import { lenientItems, lenientText } from '@/core/records/lenientFields'
import { dayKey, filledText } from './partFields'

const counselOfferSchema = z.object({
  reason: z.enum(['plan', 'exam', 'konkur', 'finals']).catch('plan'),
  /** What the student would ask the counsellor. */
  draft: lenientText,
})
export type CounselOffer = z.infer<typeof counselOfferSchema>

export const parseCounselOffer = (data: unknown): CounselOffer | null => counselOfferSchema.safeParse(data).data ?? null

const mostViewedDays = 14
const planViewSchema = z.object({ dates: lenientItems(dayKey) })

/** Returns how many of the planner's coming days the answer shows; 0 for none. */
export function parsePlanView(data: unknown) {
  const dates = planViewSchema.safeParse(data).data?.dates ?? []
  return Math.min(mostViewedDays, new Set(dates).size)
}

const reportMemorySchema = z.object({
  strong: lenientItems(filledText, 3),
  weak: lenientItems(filledText, 3),
  exam: filledText.optional().catch(undefined),
})
/** The subjects that the counsellor remembers from a report card. */
export type ReportMemory = z.infer<typeof reportMemorySchema>

export function parseReportMemory(data: unknown): ReportMemory | null {
  const memory = reportMemorySchema.safeParse(data).data
  return memory && memory.strong.length + memory.weak.length > 0 ? memory : null
}
