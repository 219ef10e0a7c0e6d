/*
 * Paints the hair that hangs behind the figure: a filled mass with thin darker strands on top.
 * AvatarFigure draws it before the legs, torso and face, so those cover its middle and the outer
 * edges stay in view.
 */
import type { AvatarConfig, AvatarHair } from '../../data/avatar'
import type { FigurePaints } from './figurePaints'

/** What falls behind the head and the shoulders. */
const backs: Partial<Record<AvatarHair, { mass: string; strands: string; opacity: number }>> = {
  long: {
    mass: 'M96 37C77 37 68.6 50 68.6 68C68.6 84 66.6 96 61.6 106C59.4 111 60 120 64 128L128 128C132 120 132.6 111 130.4 106C125.4 96 123.4 84 123.4 68C123.4 50 115 37 96 37Z',
    strands: 'M73 80C72.6 90 70.6 98 67 105M119 80C119.4 90 121.4 98 125 105',
    opacity: 0.55,
  },
  bob: {
    mass: 'M96 37C77 37 68.4 50 68 66C67.6 76 66 84 65.6 90C65.6 95.6 71 98.4 78 97.4L114 97.4C121 98.4 126.4 95.6 126.4 90C126 84 124.4 76 124 66C123.6 50 115 37 96 37Z',
    strands: 'M69.8 78C69.6 84 69 88 69 92M122.2 78C122.4 84 123 88 123 92',
    opacity: 0.5,
  },
  ponytail: {
    mass: 'M114 58C117 53 124 52.6 127.4 57.6C131.6 64 130.6 75 127.6 84C125.6 90.4 124.4 96 125.6 101C119.6 98.4 115.8 92 116.4 84C117 76 118 68 114 58Z',
    strands: 'M121 60C124 68 123.4 78 121 87',
    opacity: 0.55,
  },
}

export function HairBack({ config, paints }: { config: AvatarConfig; paints: FigurePaints }) {
  const back = backs[config.hair]
  // Styles without an entry, such as short or bun, have nothing behind the head. A new style that
  // falls past the head needs a mass here as well as its shapes in HairFront.
  if (!back) return null
  return (
    <>
      <path d={back.mass} fill={paints.hair} />
      <path
        d={back.strands}
        fill="none"
        stroke={paints.hairShade}
        strokeWidth="1.8"
        strokeLinecap="round"
        strokeOpacity={back.opacity}
      />
    </>
  )
}
