import type { RoomPalette } from '../roomPalette'

export type Rectangle = { x: number; y: number; w: number; h: number }

/** What the pieces of one scene fill and clip with; every id begins with the scene's own. */
export function SceneDefs({ uid, theme, glass }: { uid: string; theme: RoomPalette; glass: Rectangle }) {
  const { wall, sky, glow, light } = theme
  return (
    <defs>
      <Fade id={`${uid}-wall`} colors={wall} />
      <pattern id={`${uid}-dots`} width="12" height="12" patternUnits="userSpaceOnUse">
        <circle cx="6" cy="6" r="0.9" fill={theme.pattern} fillOpacity={theme.patternOpacity} />
      </pattern>
      <radialGradient id={`${uid}-light`}>
        <stop stopColor={glow} stopOpacity="0.3" />
        <stop offset="1" stopColor={glow} stopOpacity="0" />
      </radialGradient>
      <linearGradient id={`${uid}-ceiling`} x2="0" y2="1">
        <stop stopOpacity="0.22" />
        <stop offset="1" stopOpacity="0" />
      </linearGradient>
      {sky && <Fade id={`${uid}-sky`} colors={sky} />}
      <clipPath id={`${uid}-glass`}>
        <rect x={glass.x} y={glass.y} width={glass.w} height={glass.h} rx="8" />
      </clipPath>
      <linearGradient id={`${uid}-streak`}>
        <stop stopColor="#fff" stopOpacity="0" />
        <stop offset="1" stopColor="#fff" />
      </linearGradient>
      <radialGradient id={`${uid}-lamp`}>
        <stop stopColor="#FFF4BC" stopOpacity="0.6" />
        <stop offset="1" stopColor="#FFF4BC" stopOpacity="0" />
      </radialGradient>
      <radialGradient id={`${uid}-vignette`} cx="0.5" cy="0.42" r="0.78">
        <stop offset="0.55" stopOpacity="0" />
        <stop offset="1" stopOpacity={light ? 0.12 : 0.34} />
      </radialGradient>
    </defs>
  )
}

function Fade({ id, colors: [top, bottom] }: { id: string; colors: readonly [string, string] }) {
  return (
    <linearGradient id={id} x2="0" y2="1">
      <stop stopColor={top} />
      <stop offset="1" stopColor={bottom} />
    </linearGradient>
  )
}
