import type { BookRecord } from '@/core/nav/bookRecord'

type Palette = BookRecord['palette']

/** Stands where a cover's image is about to be. */
export const coverGround = ([main, , shade]: Palette) => `linear-gradient(155deg, ${main}, ${shade})`

export const drawnCoverGround = ([main, second, shade]: Palette) =>
  `linear-gradient(155deg, ${main}, ${second} 55%, ${shade})`
