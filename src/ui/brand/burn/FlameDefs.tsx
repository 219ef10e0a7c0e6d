import { deepOrange, lime, nearWhite, orange, yellow } from './burnPaints'
import { Loop } from './Loop'

const blurs = [
  { name: 'softA', deviation: 2, x: '-55%', y: '-35%', width: '210%', height: '175%' },
  { name: 'softB', deviation: 4, x: '-80%', y: '-50%', width: '260%', height: '210%' },
  { name: 'softC', deviation: 1.15, x: '-60%', y: '-40%', width: '220%', height: '190%' },
  { name: 'softD', deviation: 1.7, x: '-45%', y: '-30%', width: '190%', height: '165%' },
]

/** The flame's gradients and blurs. With `bursts` the body and the core turn solid orange while they are the spark. */
export function FlameDefs({ suffix, bursts }: { suffix: string; bursts: boolean }) {
  const upward = (name: string, fromY: number, toY: number) => ({
    id: name + suffix,
    gradientUnits: 'userSpaceOnUse',
    x1: 74,
    y1: fromY,
    x2: 74,
    y2: toY,
  })
  const around = (name: string, cy: number, r: number) => ({
    id: name + suffix,
    gradientUnits: 'userSpaceOnUse',
    cx: 74,
    cy,
    r,
  })
  return (
    <defs>
      <linearGradient {...upward('bg', 45, 1)}>
        <SparkStop offset={0} color={yellow} bursts={bursts} />
        <stop offset={0.36} stopColor={orange} />
        <SparkStop offset={0.74} color={deepOrange} opacity={0.82} bursts={bursts} />
        <SparkStop offset={1} color={deepOrange} opacity={0.18} bursts={bursts} />
      </linearGradient>
      <linearGradient {...upward('env', 47, 0)}>
        <stop stopColor={orange} stopOpacity={0.42} />
        <stop offset={0.45} stopColor={deepOrange} stopOpacity={0.22} />
        <stop offset={1} stopColor={deepOrange} stopOpacity={0} />
      </linearGradient>
      <linearGradient {...upward('env2', 48, -2)}>
        <stop stopColor={orange} stopOpacity={0.22} />
        <stop offset={0.5} stopColor={deepOrange} stopOpacity={0.1} />
        <stop offset={1} stopColor={deepOrange} stopOpacity={0} />
      </linearGradient>
      <linearGradient {...upward('tg', 34, 2)}>
        <stop stopColor={yellow} stopOpacity={0.9} />
        <stop offset={0.45} stopColor={orange} stopOpacity={0.55} />
        <stop offset={1} stopColor={orange} stopOpacity={0} />
      </linearGradient>
      <radialGradient {...around('glow', 34, 30)}>
        <stop stopColor={orange} stopOpacity={0.2} />
        <stop offset={0.5} stopColor={orange} stopOpacity={0.08} />
        <stop offset={1} stopColor={orange} stopOpacity={0} />
      </radialGradient>
      <radialGradient {...around('root', 45, 11)}>
        <stop stopColor={yellow} stopOpacity={0.9} />
        <stop offset={0.5} stopColor={orange} stopOpacity={0.35} />
        <stop offset={1} stopColor={orange} stopOpacity={0} />
      </radialGradient>
      <radialGradient {...around('core', 31, 10)}>
        <SparkStop offset={0} color={nearWhite} bursts={bursts} />
        <SparkStop offset={0.42} color={lime} bursts={bursts} />
        <SparkStop offset={1} color={lime} bursts={bursts} />
      </radialGradient>
      {blurs.map(({ name, deviation, ...region }) => (
        <filter key={name} id={name + suffix} {...region}>
          <feGaussianBlur stdDeviation={deviation} />
        </filter>
      ))}
    </defs>
  )
}

const sparkTimes = [0, 0.78, 0.86, 0.96, 1]

interface SparkStopProps {
  offset: number
  color: string
  opacity?: number
  bursts: boolean
}

function SparkStop({ offset, color, opacity = 1, bursts }: SparkStopProps) {
  return (
    <stop offset={offset} stopColor={color} stopOpacity={opacity}>
      {bursts && <Loop attribute="stop-color" times={sparkTimes} values={[color, color, orange, orange, color]} />}
      {bursts && opacity < 1 && (
        <Loop attribute="stop-opacity" times={sparkTimes} values={[opacity, opacity, 1, 1, opacity]} />
      )}
    </stop>
  )
}
