import { z } from 'zod'
import type { IconName } from '@/ui/icons/iconArt'

const iconName = z.custom<IconName>(name => typeof name === 'string')

/** A field that the app can do without: one that it cannot read counts as absent. */
const optional = <Field extends z.ZodType>(field: Field) => field.optional().catch(undefined)

const stepAudioSchema = z.object({
  /** An address, or a path of the API. */
  src: z.string(),
  /** The length. */
  ms: z.number().positive(),
  /** When each word of the narration begins, in ms. */
  marks: optional(z.array(z.number())),
  /** Heights of the wave's bars, in percent. */
  bars: optional(z.array(z.number())),
})
export type TourStepAudio = z.infer<typeof stepAudioSchema>

const tourStepSchema = z.looseObject({
  id: z.string(),
  title: z.string(),
  body: z.string(),
  /** What the step points at, one of the coach targets; without one its card stands in the middle. */
  target: optional(z.string()),
  icon: optional(iconName),
  /** Stands in the icon's place. */
  art: optional(z.enum(['spark'])),
  /** The day on which the step was added, as 2026-10-14. */
  since: optional(z.string()),
  /** How the tour goes on: by the card's button, by itself, by a tap on the target, or by a signal of the screen. */
  advance: optional(z.union([z.enum(['next', 'auto', 'tap']), z.object({ signal: z.string() })])),
  /** Where the card would rather stand. */
  side: optional(z.enum(['top', 'bottom'])),
  /** Both round the light's ends off; else it takes the target's own corners. */
  shape: optional(z.enum(['circle', 'pill'])),
  /** Room around the target, in px. */
  pad: optional(z.number()),
  /** How long the target is waited for. */
  waitMs: optional(z.number()),
  /** How long a step stays that goes on by itself. */
  autoMs: optional(z.number()),
  /** On the card's button. */
  cta: optional(z.string()),
  /** Afarin that the card promises. */
  reward: optional(z.number().int()),
  /** The narration, and its recording. */
  voice: optional(z.string()),
  audio: optional(stepAudioSchema),
})
export type TourStep = z.infer<typeof tourStepSchema>

export const guideTourSchema = z.looseObject({
  id: z.string(),
  /** A higher one shows every student the whole tour again. */
  version: z.number().int().default(1),
  title: z.string(),
  summary: z.string().default(''),
  icon: iconName,
  screen: z.enum(['home', 'zerivu', 'library', 'focus', 'room', 'reader', 'profile']),
  /** `screen`: starts by itself when its screen is seen. `manual`: only from the list of guides. */
  trigger: z.enum(['screen', 'manual']),
  steps: z.array(tourStepSchema).min(1),
  /** Afarin for seeing the tour to its end. */
  reward: optional(z.object({ amount: z.number().int(), earned: z.boolean() })),
})
export type GuideTour = z.infer<typeof guideTourSchema>

/** A screen that a guide belongs to. */
export type GuideScreen = GuideTour['screen']

/** What the student did with a tour, a lesson or an announcement. */
export const guideMarkSchema = z.object({
  version: z.number().int(),
  state: z.string(),
  at: z.number(),
  /** Of tours: how many steps there were, and how many the student got to. */
  reached: z.number().int().optional(),
  total: z.number().int().optional(),
})
export type GuideMark = z.infer<typeof guideMarkSchema>
export type GuideMarks = Record<string, GuideMark>

export function isNewerMark(mark: GuideMark, than: GuideMark | undefined) {
  if (!than) return true
  return mark.version === than.version ? mark.at > than.at : mark.version > than.version
}

export interface TourNeed {
  /** `new`: only the steps that were added since the student saw the tour. */
  mode: 'full' | 'new'
  steps: TourStep[]
}

/** What of the tour the student has not seen; a skipped tour counts as seen. */
export function tourNeed(tour: GuideTour, mark: GuideMark | undefined): TourNeed | null {
  if (!mark || mark.version < tour.version) return { mode: 'full', steps: tour.steps }
  const steps = tour.steps.filter(({ since }) => since && Date.parse(since) > mark.at)
  return steps.length ? { mode: 'new', steps } : null
}

/** The afarin that the tour still has for the student. */
export const tourGift = ({ reward }: GuideTour) =>
  reward && reward.amount > 0 && !reward.earned ? reward.amount : null

export const tourMarkKey = (tourId: string) => `tour:${tourId}`
