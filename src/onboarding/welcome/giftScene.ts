import { vesselLongPourMs } from '@/economy/widgets/vesselPour'

// The order of events when a new student is given the first velmor and afarin. Times are in seconds.

/** Each brings its part of the scene, which then stays. */
const phases = ['wait', 'pour', 'and', 'coins', 'afarin'] as const
export type GiftPhase = (typeof phases)[number]

export const hasReached = (phase: GiftPhase, wanted: GiftPhase) => phases.indexOf(phase) >= phases.indexOf(wanted)

/** How the coins roll in, the big one first. */
export const coinRolls = [
  { delaySeconds: 0, durationSeconds: 0.9 },
  { delaySeconds: 1.05, durationSeconds: 0.55 },
  { delaySeconds: 1.45, durationSeconds: 0.5 },
  { delaySeconds: 1.77, durationSeconds: 0.46 },
] as const

/** A small coin merges with the big one before it has quite stopped. */
const landings = coinRolls.map(
  ({ delaySeconds, durationSeconds }, index) => delaySeconds + durationSeconds * (index ? 0.86 : 1),
)

/** What one coin is worth. */
export const coinAfarin = 50

/** The flask is full to the eye a little before its liquid has settled. */
export const pourSeconds = (0.84 * vesselLongPourMs) / 1000

interface GiftScene {
  phase: GiftPhase
  /** Coins that have arrived. */
  landed: number
}
export const firstScene: GiftScene = { phase: 'wait', landed: 0 }
export const lastScene: GiftScene = { phase: 'afarin', landed: coinRolls.length }

const pourAt = 0.3
const andAt = pourAt + pourSeconds + 0.15
const coinsAt = andAt + 0.3

export const giftEvents: [at: number, change: Partial<GiftScene>][] = [
  [pourAt, { phase: 'pour' }],
  [andAt, { phase: 'and' }],
  [coinsAt, { phase: 'coins' }],
  ...landings.map((at, index): [number, Partial<GiftScene>] => [coinsAt + at, { landed: index + 1 }]),
  [coinsAt + landings.at(-1)! + 0.2, { phase: 'afarin' }],
]

/** The welcome gift with what a campaign adds to it. */
export function giftAmounts(welcomeVelmor: number, campaign?: { velmor: number; afarin: number } | null) {
  return {
    velmor: welcomeVelmor + Math.max(0, campaign?.velmor ?? 0),
    afarin: coinAfarin * coinRolls.length + Math.max(0, campaign?.afarin ?? 0),
  }
}
