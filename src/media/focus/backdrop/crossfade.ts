export interface Picture {
  src: string
  poster: string | null
}

/** What lies behind the clock, from back to front: the fallback, the previous picture and the wanted one. */
export interface Crossfade {
  wanted: Picture | null
  /** The wanted picture can be seen. */
  isUp: boolean
  /** Stays until the wanted picture has faded in over it. */
  previous: Picture | null
  /** The pictures hide the fallback, which then need not be drawn. */
  isCovered: boolean
}

export const emptyCrossfade: Crossfade = { wanted: null, isUp: false, previous: null, isCovered: false }

export const isSamePicture = (one: Picture | null, other: Picture | null) => one?.src === other?.src

/** Asks for another picture, or for the fallback alone. */
export function wantPicture(state: Crossfade, wanted: Picture | null): Crossfade {
  if (isSamePicture(state.wanted, wanted)) return state
  const returns = wanted !== null && isSamePicture(state.previous, wanted)
  return {
    wanted,
    isUp: returns,
    previous: state.isUp ? state.wanted : returns ? null : state.previous,
    isCovered: state.isCovered && wanted !== null,
  }
}

export const markUp = (state: Crossfade, src: string): Crossfade =>
  state.wanted?.src === src && !state.isUp ? { ...state, isUp: true } : state

/** Returns whether something lies behind that will no longer be seen once the fading has ended. */
export const isFading = ({ wanted, isUp, previous, isCovered }: Crossfade) =>
  wanted ? isUp && (previous !== null || !isCovered) : previous !== null

/** Called when the fading has ended. */
export const settle = (state: Crossfade): Crossfade => ({ ...state, previous: null, isCovered: state.wanted !== null })
