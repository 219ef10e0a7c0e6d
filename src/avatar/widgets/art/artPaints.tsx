import { useId } from 'react'

/** Begins the ids of one piece of art, so that two copies on a page never share a gradient. */
export const useArtId = () => useId().replace(/\W/g, '')

type FadeProps = {
  id: string
  /** Evenly spread. */
  colors: readonly string[]
  /** Sideways in place of downwards. */
  across?: boolean
}

export function Fade({ id, colors, across = false }: FadeProps) {
  return (
    <linearGradient id={id} x2={across ? 1 : 0} y2={across ? 0 : 1}>
      {colors.map((color, i) => (
        <stop key={color} offset={i / (colors.length - 1)} stopColor={color} />
      ))}
    </linearGradient>
  )
}

/** Light that fades out towards the edge of the shape that it fills. */
export function Halo({ id, color, strength = 0.6 }: { id: string; color: string; strength?: number }) {
  return (
    <radialGradient id={id}>
      <stop stopColor={color} stopOpacity={strength} />
      <stop offset="1" stopColor={color} stopOpacity="0" />
    </radialGradient>
  )
}
