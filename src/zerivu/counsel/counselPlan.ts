import { z } from 'zod'
import {
  lenientFlag,
  lenientItems,
  lenientNumberOrNull,
  lenientText,
  lenientTextOrNull,
} from '@/core/records/lenientFields'
import { dayKey, filledText } from './partFields'

const usualMinutes = 25
const mostMinutes = 480

const minutesSchema = z
  .unknown()
  .optional()
  .transform(value => {
    const minutes = typeof value === 'string' ? Number.parseFloat(value) : value
    if (typeof minutes !== 'number' || !Number.isFinite(minutes) || minutes <= 0) return usualMinutes
    return Math.min(mostMinutes, Math.max(1, Math.round(minutes)))
  })

/** Pages count only as a pair. */
function pageRange(from: unknown, to: unknown): Record<'pageFrom' | 'pageTo', number | null> {
  const isRange = typeof from === 'number' && typeof to === 'number' && from > 0 && to >= from && Number.isFinite(to)
  return isRange ? { pageFrom: Math.round(from), pageTo: Math.round(to) } : { pageFrom: null, pageTo: null }
}

const replacedTaskSchema = z.object({ id: z.string(), title: z.string(), date: lenientText })

const itemSchema = z
  .object({
    title: filledText.transform(title => title.slice(0, 120)),
    minutes: minutesSchema,
    /** The time of day, such as "16:30". */
    start: z
      .string()
      .regex(/^\d{2}:\d{2}$/)
      .nullable()
      .catch(null),
    bookId: lenientNumberOrNull,
    bookLabel: lenientTextOrNull,
    /** The part of an exam that the item prepares for. */
    examSectionId: lenientTextOrNull,
    examLinks: lenientItems(z.string(), 6),
    /** The planner's tasks that this item takes the place of. */
    replaces: lenientItems(replacedTaskSchema),
    pageFrom: z.unknown().optional(),
    pageTo: z.unknown().optional(),
  })
  .transform(({ pageFrom, pageTo, ...item }) => ({ ...item, ...pageRange(pageFrom, pageTo) }))
export type CounselPlanItem = z.output<typeof itemSchema>

const daySchema = z.object({ date: dayKey, items: lenientItems(itemSchema).refine(items => items.length > 0) })

/** A later stretch of the plan, which has no days yet. */
const phaseSchema = z.object({
  title: z.string(),
  from: dayKey,
  to: dayKey,
  focus: lenientItems(filledText, 4).refine(focus => focus.length > 0),
  goal: filledText.optional().catch(undefined),
})

const planSchema = z.object({
  title: filledText.catch('برنامهٔ پیشنهادی'),
  days: z.array(z.unknown()).default([]).pipe(lenientItems(daySchema)),
  phases: lenientItems(phaseSchema, 12),
  /** The plan is already in the planner. */
  added: lenientFlag,
  /** What the plan was built on. */
  basis: z.array(z.unknown()).pipe(lenientItems(filledText, 5)).optional().catch(undefined),
})

export type CounselPlan = Omit<z.output<typeof planSchema>, 'phases'> & {
  phases?: z.output<typeof phaseSchema>[]
}

/** Reads the plan of an answer. Returns null if neither a day nor a phase of it can be used. */
export function parseCounselPlan(data: unknown): CounselPlan | null {
  const plan = planSchema.safeParse(data).data
  if (!plan) return null
  const { phases, ...rest } = plan
  if (phases.length) return { ...rest, phases }
  return rest.days.length ? rest : null
}
