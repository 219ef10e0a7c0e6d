import { z } from 'zod'
import type { IconName } from '@/ui/icons/iconArt'

const iconName = z.custom<IconName>(name => typeof name === 'string')

/** Makes a field optional, and treats an invalid value as absent. */
const optional = <Field extends z.ZodType>(field: Field) => field.optional().catch(undefined)

const stepAudioSchema = z.object({
  /** An absolute URL, or a path on the API. */
  src: z.string(),
  /** The length of the recording. */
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
  /** The coach target that the step points at. Without one, the card is centred on the screen. */
  target: optional(z.string()),
  icon: optional(iconName),
  /** Artwork that is shown instead of the icon. */
  art: optional(z.enum(['spark'])),
  /** The day on which the step was added, such as 2026-10-14. */
  since: optional(z.string()),
  /** What advances the tour: the card's button, a timer, a tap on the target, or a signal from the screen. */
  advance: optional(z.union([z.enum(['next', 'auto', 'tap']), z.object({ signal: z.string() })])),
  /** The side of the target on which the card is placed if it fits. */
  side: optional(z.enum(['top', 'bottom'])),
  /** Either value makes the spotlight's ends fully round. By default it follows the target's corner radius. */
  shape: optional(z.enum(['circle', 'pill'])),
  /** The spotlight's padding around the target, in px. */
  pad: optional(z.number()),
  /** How long to wait for the target to appear. */
  waitMs: optional(z.number()),
  /** How long a step that advances automatically is shown. */
  autoMs: optional(z.number()),
  /** The label of the card's button, or the hint on a step that needs an action on the page. */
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
  /** Raising the version shows every student the whole tour again. */
  version: z.number().int().default(1),
  title: z.string(),
  summary: z.string().default(''),
  icon: iconName,
  screen: z.enum(['home', 'zerivu', 'library', 'focus', 'room', 'reader', 'profile']),
  /** A `screen` tour starts by itself when its screen is shown. A `manual` one starts only from the list of guides. */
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
  /** Only tours have these: how many steps the student reached, and how many there were. */
  reached: z.number().int().optional(),
  total: z.number().int().optional(),
})
export type GuideMark = z.infer<typeof guideMarkSchema>
export type GuideMarks = Record<string, GuideMark>

export function isNewerMark(mark: GuideMark, than: GuideMark | undefined) {
  if (!than) return true
  return mark.version === than.version ? mark.at > than.at : mark.version > than.version
}

interface TourNeed {
  /** In `new` mode only the steps that were added since the student saw the tour are shown. */
  mode: 'full' | 'new'
  steps: TourStep[]
}

/** Returns the steps that the student has not seen, or null if there are none. A skipped tour counts as seen. */
export function tourNeed(tour: GuideTour, mark: GuideMark | undefined): TourNeed | null {
  if (!mark || mark.version < tour.version) return { mode: 'full', steps: tour.steps }
  const steps = tour.steps.filter(({ since }) => since && Date.parse(since) > mark.at)
  return steps.length ? { mode: 'new', steps } : null
}

/** Returns the afarin that the student can still earn from the tour, or null. */
export const tourGift = ({ reward }: GuideTour) =>
  reward && reward.amount > 0 && !reward.earned ? reward.amount : null

export const tourMarkKey = (tourId: string) => `tour:${tourId}`
