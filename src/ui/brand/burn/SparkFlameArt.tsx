import { useRef } from 'react'
import { mergeClassNames } from '../../mergeClassNames'
import { usePauseWhenHidden } from '../usePauseWhenHidden'
import css from './burn.module.css'
import { useArtSuffix } from './burnPaints'
import { FlameDefs } from './FlameDefs'
import { FlameLayers } from './FlameLayers'

/** The vector form of the spark flame. After changing it, render the videos again: scripts/assets/brandVideos.ts. */
export function SparkFlameArt({ height, className }: { height: number; className?: string }) {
  const svg = useRef<SVGSVGElement>(null)
  const suffix = useArtSuffix()
  usePauseWhenHidden(svg)
  return (
    <svg
      ref={svg}
      className={mergeClassNames('vm-burn inline-block overflow-visible', css.burn, className)}
      width={(48 * height) / 56}
      height={height}
      viewBox="50 -6 48 56"
      fill="none"
      aria-hidden
    >
      <FlameDefs suffix={suffix} bursts={false} />
      <ellipse cx={74} cy={34} rx={30} ry={26} fill={`url(#glow${suffix})`} />
      <FlameLayers suffix={suffix} bursts={false} />
    </svg>
  )
}
