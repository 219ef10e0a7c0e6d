import css from './burn.module.css'
import { cycleKeys, cycleSeconds, flickerKeys, flickerSeconds, linear } from './burnCycle'
import { orange, yellow } from './burnPaints'
import { body, core, envelope, tongues } from './flameOutlines'
import { Loop } from './Loop'

const tongueEasings = ['.25 0 .5 1', '.3 0 .6 1', '.35 0 .65 1', '.4 0 .8 1']

const tongueLoops = [
  {
    outlines: tongues.right,
    opacities: [0, 0.9, 0.8, 0.42, 0],
    timing: { seconds: 2.3, times: [0, 0.22, 0.45, 0.72, 1] },
  },
  {
    outlines: tongues.left,
    opacities: [0, 0.85, 0.72, 0.36, 0],
    timing: { seconds: 3.1, aheadSeconds: 1.4, times: [0, 0.26, 0.5, 0.74, 1] },
  },
  {
    outlines: tongues.middle,
    opacities: [0, 0.8, 0.62, 0.3, 0],
    timing: { seconds: 1.7, aheadSeconds: 0.6, times: [0, 0.2, 0.44, 0.7, 1] },
  },
]

/** The flame over its glow. With `bursts` it goes through the mark's whole cycle; otherwise it only flickers. */
export function FlameLayers({ suffix, bursts }: { suffix: string; bursts: boolean }) {
  const url = (name: string) => `url(#${name}${suffix})`
  const fadeForSpark = bursts && <FadeForSpark from={0.73} until={0.79} opacity={1} />
  return (
    <>
      <ellipse cx={74} cy={45} rx={11} ry={7} opacity={0.9} fill={url('root')}>
        {bursts && (
          <Loop attribute="opacity" times={[0, 0.66, 0.73, 0.762, 0.97, 1]} values={[0.9, 0.9, 0.55, 0, 0, 0.9]} />
        )}
      </ellipse>
      <g>
        {fadeForSpark}
        <g transform="translate(74 46) scale(1.12) translate(-74 -46)">
          <Envelope fill={url('env2')} filter={url('softB')} />
        </g>
        <Envelope fill={url('env')} filter={url('softA')} />
      </g>
      <path d={body.a} fill={url('bg')} filter={url('softD')} opacity={0.6}>
        <Outline of="body" bursts={bursts} />
        {bursts && <FadeForSpark from={0.7} until={0.8} opacity={0.6} />}
      </path>
      <path d={body.a} fill={url('bg')}>
        <Outline of="body" bursts={bursts} />
      </path>
      <g fill={url('tg')}>
        {fadeForSpark}
        {tongueLoops.map(({ outlines, opacities, timing }) => (
          <path key={timing.seconds} d={outlines[0]} opacity={0} filter={url('softC')}>
            <Loop attribute="d" values={outlines} easings={tongueEasings} {...timing} />
            <Loop attribute="opacity" values={opacities} {...timing} />
          </path>
        ))}
      </g>
      <path d={core.a} fill={url('core')}>
        <Outline of="core" bursts={bursts} />
      </path>
      {bursts && <Flare />}
      <g>
        {fadeForSpark}
        <circle className={css.ember} cx={80} cy={8} r={1.1} fill={yellow} />
        <circle className={css.ember} cx={69} cy={5} r={0.9} fill={orange} />
        <circle className={css.ember} cx={83} cy={13} r={0.7} fill={yellow} />
      </g>
    </>
  )
}

function Outline({ of, bursts }: { of: 'body' | 'core'; bursts: boolean }) {
  const keys = bursts ? cycleKeys : flickerKeys
  return (
    <Loop
      attribute="d"
      seconds={bursts ? cycleSeconds : flickerSeconds}
      times={keys.map(key => key.at)}
      values={keys.map(key => key[of])}
      easings={keys.flatMap(key => key.easing ?? [])}
    />
  )
}

const Envelope = ({ fill, filter }: { fill: string; filter: string }) => (
  <path d={envelope[0]} fill={fill} filter={filter}>
    <Loop
      attribute="d"
      seconds={3.1}
      times={[0, 0.27, 0.55, 0.78, 1]}
      values={envelope}
      easings={Array(4).fill('.4 0 .6 1')}
    />
  </path>
)

/** Takes its parent away before the burst, and brings it back with the new flame. */
const FadeForSpark = ({ from, until, opacity }: { from: number; until: number; opacity: number }) => (
  <Loop
    attribute="opacity"
    times={[0, from, until, 0.97, 1]}
    values={[opacity, opacity, 0, 0, opacity]}
    easings={[linear, '.5 0 .5 1', linear, '.3 .7 .3 1']}
  />
)

/** Flashes twice in a cycle: when the drop bursts, and when the spark catches fire. */
const Flare = () => (
  <circle cx={74} cy={38} r={6} fill={yellow} opacity={0}>
    <Loop attribute="opacity" times={[0, 0.756, 0.772, 0.83, 0.965, 0.985, 1]} values={[0, 0, 0.7, 0, 0, 0.55, 0]} />
    <Loop attribute="r" times={[0, 0.756, 0.83, 0.965, 0.99, 1]} values={[4, 4, 12, 4, 11, 4]} />
    <Loop attribute="cy" times={[0, 0.756, 0.83, 1]} values={[41, 41, 30, 41]} />
  </circle>
)
