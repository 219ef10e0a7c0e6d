import { z } from 'zod'

/** A change that a device made, as its outbox sends it. */
export const studyEventSchema = z.object({
  id: z.string().min(1),
  device_id: z.string(),
  type: z.string(),
  // It names a record's place in the state.
  entity_id: z.string().refine(id => id !== '__proto__'),
  occurred_at: z.string().refine(time => !Number.isNaN(Date.parse(time))),
  payload: z.record(z.string(), z.unknown()),
})
export type StudyEvent = z.output<typeof studyEventSchema>

/** When it happened. A device whose clock is ahead must not win for ever. */
export const eventTime = (event: StudyEvent, now: number) => Math.min(Date.parse(event.occurred_at), now)
