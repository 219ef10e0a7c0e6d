import type { Duel } from './state'

export const questionCount = 9
export const roundLength = 3

/** The challenger opens the odd rounds. Each turn ends with the question `until`. */
const turns = [
  { place: 0, until: 3 },
  { place: 1, until: 6 },
  { place: 0, until: 9 },
  { place: 1, until: 9 },
] as const

/** Returns null once all turns are over. */
export const currentTurn = ({ turn }: Pick<Duel, 'turn'>) => turns[turn] ?? null

export const roundOf = (index: number) => 1 + Math.floor(index / roundLength)

/** The rounds that the player to move still has to play. */
export function openRounds({ turn, sides }: Pick<Duel, 'turn' | 'sides'>) {
  const current = currentTurn({ turn })
  if (!current) return []
  const first = roundOf(sides[current.place].answers.length)
  const last = roundOf(current.until - 1)
  return Array.from({ length: last - first + 1 }, (_, index) => first + index)
}

export const secondsFor = { mcq: 25, true_false: 15 }

/** An answer that was given in time may arrive a little late over a slow network. */
const lateArrivalMs = 1000

/** How a clock stands that began at `dealtAt`. */
export function clockAt(dealtAt: number, seconds: number, now: number) {
  const leftMs = dealtAt + 1000 * seconds - now
  return { remaining: Math.max(0, leftMs / 1000), isOver: leftMs < -lateArrivalMs }
}

/** A right answer earns more the sooner it comes. */
export const pointsFor = (shareLeft: number) => 10 + Math.round(10 * shareLeft)

export const turnHours = 24
export const dailyMax = 5
export const freeDaily = 1
/** In velmor. */
export const duelCost = 10
/** The fewest right answers that earn a prize. */
export const minCorrect = 5
