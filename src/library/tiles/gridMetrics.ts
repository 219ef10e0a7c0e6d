export interface GridMetrics {
  cols: number
  coverW: number
}

const gap = 10

/** Returns the columns and the cover width for a page of this width. A width of 0 hasn't been measured yet. */
export function libraryGridMetrics(width: number): GridMetrics {
  if (!width) return { cols: 3, coverW: 92 }
  const cols = Math.max(3, Math.floor((width + gap) / 142))
  return { cols, coverW: Math.min(118, Math.floor((width - (cols - 1) * gap) / cols) - 14) }
}

export const coverSizeOf = (w: number) => ({ w, h: Math.round(1.4 * w) })

/** The width of the covers in a rail that isn't the student's own. */
export const smallCoverWidth = (coverW: number) => Math.round(0.82 * coverW)
