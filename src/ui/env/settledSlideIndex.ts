interface SlideStrip {
  /** Negative in right-to-left strips. */
  scrollLeft: number
  width: number
  count: number
  /** The slide that a programmatic glide is heading for. */
  gliding: number | null
}

/** The slide on which a snapping strip rests; null while it still moves. */
export function settledSlideIndex({ scrollLeft, width, count, gliding }: SlideStrip) {
  if (width <= 0) return null
  const distance = Math.abs(scrollLeft)
  const index = Math.round(distance / width)
  const rests = index < count && Math.abs(distance - index * width) <= 2
  return rests && (gliding === null || gliding === index) ? index : null
}
