import { clamp } from '@/core/clamp'

/** A colour and its highlight, each as "#" and six hexadecimal digits. */
export type AuroraPair = readonly [color: string, highlight: string]

export interface AuroraLook {
  /** Used when there is no palette of at least two pairs. */
  color: string
  /** Without one, the highlight is a much lighter `color`. */
  highlight?: string
  /** The colours travel through these pairs. */
  palette?: readonly AuroraPair[]
  /** Seconds from one pair of the palette to the next. */
  cycle: number
  /** How fast the light moves; 1 is its natural pace. */
  speed: number
  /** The zoom of the pattern, at least 0.1. */
  scale: number
  /** How fast the curtains turn with their height. */
  twist: number
  /** How far the curtains sway. */
  wave: number
  /** From 0 to 1. */
  softness: number
  /** The strength of the white core. */
  shine: number
  brightness: number
  grain: number
  /** The share of the full resolution at which the light is computed, from 0.25 to 1. */
  quality: number
  /** From 0 to 1. */
  opacity: number
}

export const defaultAuroraLook: Omit<AuroraLook, 'color'> = {
  cycle: 20,
  speed: 1,
  scale: 1,
  twist: 1,
  wave: 1,
  softness: 0.5,
  shine: 1,
  brightness: 1,
  grain: 0.03,
  quality: 0.4,
  opacity: 1,
}

type LinearColor = readonly [red: number, green: number, blue: number]

const linearColors = new Map<string, LinearColor>()

/** Turns "#rrggbb" into linear light. */
export function hexToLinear(hex: string): LinearColor {
  const known = linearColors.get(hex)
  if (known) return known
  const channel = (start: number) => (Number.parseInt(hex.slice(start, start + 2), 16) / 255) ** 2.2
  const color = [channel(1), channel(3), channel(5)] as const
  linearColors.set(hex, color)
  return color
}

const white: LinearColor = [1, 1, 1]

const mixColors = (from: LinearColor, to: LinearColor, share: number) =>
  from.map((value, index) => value + (to[index]! - value) * share) as unknown as LinearColor

export const easeInOut = (share: number) => share * share * (3 - 2 * share)

/** Returns the colour and the highlight after so many seconds. */
export function auroraColorsAt({ color, highlight, palette = [], cycle }: AuroraLook, seconds: number) {
  if (palette.length < 2) {
    const base = hexToLinear(color)
    return { color: base, highlight: highlight ? hexToLinear(highlight) : mixColors(base, white, 0.85) }
  }
  const position = seconds / Math.max(1, cycle)
  const [from, to] = [0, 1].map(ahead => palette[(Math.floor(position) + ahead) % palette.length]!)
  const share = easeInOut(position % 1)
  const blend = (index: 0 | 1) => mixColors(hexToLinear(from![index]), hexToLinear(to![index]), share)
  return { color: blend(0), highlight: blend(1) }
}

const mostTexels = 400_000

/** Returns the size at which the light is computed for a canvas of that size. */
export function auroraVolumeSize(width: number, height: number, quality: number) {
  const wanted = clamp(quality, 0.25, 1)
  const share = Math.min(wanted, Math.sqrt(mostTexels / (width * height)))
  return { width: Math.max(1, Math.round(width * share)), height: Math.max(1, Math.round(height * share)) }
}
