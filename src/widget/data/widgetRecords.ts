import { z } from 'zod'
import { int, off } from '@/core/records/fields'
import type { FlameStatus } from '@/study/room/streak/streakState'

export const streakStatuses = [
  'done',
  'back',
  'saved',
  'at_risk',
  'frozen',
  'lost',
  'new',
] as const satisfies FlameStatus[]
export const liveStatuses = ['focus', 'stopwatch', 'break', 'paused', 'cheer'] as const

export type StreakStatusName = (typeof streakStatuses)[number]
export type LiveStatusName = (typeof liveStatuses)[number]

const knownStatuses: readonly string[] = [...streakStatuses, ...liveStatuses]

/** When a design is shown. A negative bound is open. */
const widgetWhenSchema = z.object({
  /** An empty list stands for every status of the streak. */
  statuses: z.array(z.string()).catch([]),
  /** Minutes of the day. The window wraps past midnight, and is the whole day if either is negative or both are equal. */
  start: int,
  end: int,
  away_min: int,
  away_max: int,
  streak_min: int,
  streak_max: int,
})

const widgetDesignSchema = z.object({
  id: z.string(),
  key: z.string(),
  title: z.string(),
  /** Changes with the design. */
  revision: int,
  html: z.string(),
  /** For each frame of the eyes, the asset paths that take the place of others. */
  eyes: z.record(z.string(), z.record(z.string(), z.string())).catch({}),
  when: widgetWhenSchema,
  link: z.string(),
})
export type WidgetDesign = z.infer<typeof widgetDesignSchema>

const widgetLiveSchema = z.object({
  /** The running timer is shown. */
  enabled: z.boolean(),
  cheer_enabled: z.boolean(),
  cheer_minutes: int.min(1),
  toast_minutes: int.min(0),
})
export type WidgetLive = z.infer<typeof widgetLiveSchema>

const widgetCheerSchema = z.object({
  kind: z.string(),
  label: z.string(),
  special: off,
  tier: int.nullable().default(null),
})
export type WidgetCheer = z.infer<typeof widgetCheerSchema>

/** What the student gets for adding the widget. */
export const widgetGiftSchema = z.object({ amount: int, claimed: z.boolean() }).catch({ amount: 0, claimed: true })
export type WidgetGift = z.infer<typeof widgetGiftSchema>

export const homeWidgetSchema = z
  .object({
    widgets: z.array(z.unknown()).transform(rows => rows.flatMap(readDesign)),
    live: widgetLiveSchema.catch({ enabled: false, cheer_enabled: false, cheer_minutes: 30, toast_minutes: 10 }),
    cheers: z.array(widgetCheerSchema).catch([]),
    gift: widgetGiftSchema,
  })
  .transform(({ widgets, ...rest }) => ({ designs: widgets, ...rest }))
export type HomeWidgetData = z.infer<typeof homeWidgetSchema>

/** Drops a design that doesn't fit, and one that is only for statuses of a later version. */
function readDesign(row: unknown): WidgetDesign[] {
  const design = widgetDesignSchema.safeParse(row).data
  if (!design) return []
  const statuses = design.when.statuses.filter(status => knownStatuses.includes(status))
  if (design.when.statuses.length && !statuses.length) return []
  return [{ ...design, when: { ...design.when, statuses } }]
}

/** The window includes its start, but not its end. */
export function isInWidgetWindow({ start, end }: Pick<WidgetDesign['when'], 'start' | 'end'>, minute: number) {
  if (start < 0 || end < 0 || start === end) return true
  return start < end ? minute >= start && minute < end : minute >= start || minute < end
}
