import { cycleSeconds } from './burnCycle'

interface LoopProps {
  attribute: string
  /** When each value is reached, as shares of the loop. */
  times: number[]
  values: (string | number)[]
  /** A cubic Bézier curve for each step between two values. Without them the steps are linear. */
  easings?: string[]
  seconds?: number
  /** How far into the loop it starts. */
  aheadSeconds?: number
}

/** Animates an attribute of its parent for ever, on the SVG's own clock. By default it lasts one cycle of the mark. */
export function Loop({ attribute, times, values, easings, seconds = cycleSeconds, aheadSeconds = 0 }: LoopProps) {
  return (
    <animate
      attributeName={attribute}
      dur={`${seconds}s`}
      begin={`${-aheadSeconds}s`}
      repeatCount="indefinite"
      keyTimes={times.join(';')}
      values={values.join(';')}
      calcMode={easings ? 'spline' : 'linear'}
      keySplines={easings?.join(';')}
    />
  )
}
