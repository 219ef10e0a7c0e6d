import type { CSSProperties, ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'

/** A view box. */
export type Bounds = readonly [x: number, y: number, width: number, height: number]

type ScenePartProps = {
  bounds: Bounds
  /** Id of the clip path that rounds the picture. A layer that moves has none: its cut edge would move into the picture. */
  clip?: string
  /** Fills the element and cuts off what is over. */
  crop?: boolean
  definitions?: ReactNode
  className?: string
  style?: CSSProperties
  children: ReactNode
}

/** One layer of a scene. */
export function ScenePart({ bounds, clip, crop, definitions, className, style, children }: ScenePartProps) {
  return (
    <span className={mergeClassNames('scene_scenePart', className)} style={style}>
      <svg
        viewBox={bounds.join(' ')}
        preserveAspectRatio={crop ? 'xMidYMid slice' : undefined}
        className="block h-full w-full"
        aria-hidden
      >
        {definitions}
        <g clipPath={clip && `url(#${clip})`}>{children}</g>
      </svg>
    </span>
  )
}
