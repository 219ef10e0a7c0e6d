import type { CSSProperties } from 'react'

/** Timings and ways of an animated piece, for the classes of scene.css: styleVars({ d: '5s' }) sets --d. */
export function styleVars(values: Record<string, string | number>): CSSProperties {
  return Object.fromEntries(Object.entries(values).map(([name, value]) => [`--${name}`, value]))
}
