import { z } from 'zod'
import type { Account } from '../core/state'

/** A change that a device made, as its outbox sends it. */
export const studyEventSchema = z.object({
  id: z.string().min(1),
  device_id: z.string(),
  type: z.string(),
  entity_id: z.string(),
  occurred_at: z.string().refine(time => !Number.isNaN(Date.parse(time))),
  payload: z.record(z.string(), z.unknown()),
})
export type StudyEvent = z.output<typeof studyEventSchema>

/** When it happened. A device whose clock is ahead must not win for ever. */
export const eventTime = (event: StudyEvent, now: number) => Math.min(Date.parse(event.occurred_at), now)

/**
 * Returns the time of an event that enters the history of days. It is held to the account's beginning, because a clock
 * that stands in 1970 would add decades of empty days to every answer.
 */
export const historyTime = (event: StudyEvent, student: Account, now: number) =>
  Math.max(eventTime(event, now), Math.min(student.created_at, now))
