import { useRef } from 'react'
import { sparkPath, tailPath } from '../logoArt'
import { usePauseWhenHidden } from '../usePauseWhenHidden'
import css from './burn.module.css'
import { linear } from './burnCycle'
import { lime, nearWhite, orange, useArtSuffix, yellow } from './burnPaints'
import { FlameDefs } from './FlameDefs'
import { FlameLayers } from './FlameLayers'
import { Loop } from './Loop'

/** The flame's light on the ring: how far each kind reaches, and its strength at each offset on the way. */
const lights = [
  { name: 'lit', radius: 44, offsets: [0, 0.28, 0.62, 1], strengths: [0.95, 0.5, 0.16, 0] },
  { name: 'hot', radius: 19, offsets: [0, 0.45, 1], strengths: [0.9, 0.3, 0] },
]

/** The vector form of the burning mark. After changing it, render the videos again: scripts/assets/brandVideos.ts. */
export function BurningMarkArt({ size, label }: { size: number; label: string }) {
  const svg = useRef<SVGSVGElement>(null)
  const suffix = useArtSuffix()
  usePauseWhenHidden(svg)
  return (
    <svg
      ref={svg}
      className={`vm-burn ${css.burn}`}
      width={size}
      height={size}
      viewBox="0 0 120 120"
      fill="none"
      role="img"
      aria-label={label}
    >
      <FlameDefs suffix={suffix} bursts />
      <LightMasks suffix={suffix} />
      <g className={css.anim}>
        <ellipse cx={74} cy={34} rx={30} ry={26} fill={`url(#glow${suffix})`}>
          <LightFade />
        </ellipse>
        <RingAndTail color={lime} />
        <g mask={`url(#lit${suffix})`}>
          <LightFade />
          <RingAndTail color={yellow} />
        </g>
        <circle cx={74} cy={68} r={20} stroke={nearWhite} strokeWidth={10} mask={`url(#hot${suffix})`}>
          <LightFade />
        </circle>
        <FlameLayers suffix={suffix} bursts />
      </g>
      <g className={css.static}>
        <RingAndTail color={lime} />
        <path d={sparkPath} fill={orange} />
        <circle cx={74} cy={25} r={5.5} fill={orange} />
      </g>
    </svg>
  )
}

const RingAndTail = ({ color }: { color: string }) => (
  <g stroke={color} strokeWidth={10} strokeLinecap="round" strokeLinejoin="round">
    <circle cx={74} cy={68} r={20} />
    <path d={tailPath} />
  </g>
)

const LightFade = () => (
  <Loop
    attribute="opacity"
    times={[0, 0.76, 0.82, 0.92, 0.97, 1]}
    values={[1, 1, 0.5, 0, 0, 1]}
    easings={[linear, '.4 0 .6 1', '.25 0 .35 1', linear, '.3 .7 .3 1']}
  />
)

const LightMasks = ({ suffix }: { suffix: string }) =>
  lights.map(({ name, radius, offsets, strengths }) => (
    <defs key={name}>
      <radialGradient id={`${name}fall${suffix}`} gradientUnits="userSpaceOnUse" cx={74} cy={45} r={radius}>
        <Loop attribute="cy" times={[0, 0.73, 0.786, 0.872, 1]} values={[45, 45, 36, 26, 45]} />
        {offsets.map((offset, stop) => (
          <stop key={offset} offset={offset} stopColor="#fff" stopOpacity={strengths[stop]} />
        ))}
      </radialGradient>
      {/* A mask's default region follows the shape without its stroke, and would cut the ring's outer edge off. */}
      <mask id={name + suffix} maskUnits="userSpaceOnUse" x={0} y={0} width={120} height={120}>
        <rect width={120} height={120} fill={`url(#${name}fall${suffix})`} />
      </mask>
    </defs>
  ))
