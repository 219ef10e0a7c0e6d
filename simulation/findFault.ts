import { type Happening, type Lived, liveDay } from './liveDay'
import { randomDay } from './randomDay'

export interface Found extends Lived {
  happenings: Happening[]
}

/** Lives a random day. If minutes are lost or invented, returns what is left of the day without all that doesn't matter. */
export async function findFault(seed: number): Promise<Found | null> {
  let happenings = randomDay(seed)
  let lived = await liveDay(happenings, seed)
  if (!lived.fault) return null
  for (let place = 0; place < happenings.length && happenings.length > 1; ) {
    const fewer = happenings.toSpliced(place, 1)
    const shorter = await liveDay(fewer, seed)
    if (shorter.fault === lived.fault && shorter.isKnown === lived.isKnown) {
      happenings = fewer
      lived = shorter
    } else place++
  }
  return { ...lived, happenings }
}

/** Tells a day in plain words. */
export const tell = ({ story, studied, counted, fault }: Lived) =>
  `${story.join('\n')}\nShe studied for ${studied} min, and the server has counted ${counted}${fault ? `: ${fault}` : ''}.`
