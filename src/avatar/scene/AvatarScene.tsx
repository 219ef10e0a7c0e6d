import { useRef, useState } from 'react'
import { lateComponent } from '@/core/launch/lateComponent'
import { useInView } from '@/ui/activity/visibility'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { AvatarConfig } from '../data/avatar'
import { placedWidgets, type WidgetId } from '../data/roomWidgets'
import { roomPalette } from './roomPalette'
import type { Bounds } from './ScenePart'

export type AvatarSceneProps = {
  config: AvatarConfig
  /** Anything but "focus" takes the student away from the desk. */
  activity?: 'focus' | 'break' | 'paused' | null
  animated?: boolean
  /** The radius of the picture's corners, in scene units. */
  radius?: number
  /** Head and shoulders only. */
  portrait?: boolean
  /** Shows more of the room at each side: 60 units, or as many as given. */
  wide?: boolean | number
  /** The part of the scene to show; it fills the element. */
  crop?: Bounds
  /** Room widgets to show in place of those of the look. */
  widgets?: readonly WidgetId[]
  /** A widget that is being tried on. */
  trying?: WidgetId | null
  /** A widget that was just bought. */
  celebrate?: WidgetId | null
  /** The widgets react to taps. */
  interactive?: boolean
  className?: string
}

const SceneLayers = lateComponent(() => import('./SceneLayers').then(file => file.SceneLayers), { when: 'start' })

/** Fetches the drawing before a scene needs it. */
export const { load: loadSceneArt, loadAhead: loadSceneArtAhead } = SceneLayers

let scenes = 0
const newSceneId = () => `scene-${++scenes}`

/** The student at the desk. Until the drawing is there, the wall stands in for it. */
export function AvatarScene({
  config,
  activity = 'focus',
  animated = true,
  radius = 30,
  portrait = false,
  wide = false,
  crop,
  widgets = placedWidgets(config.widgets),
  trying,
  celebrate,
  interactive,
  className,
}: AvatarSceneProps) {
  const root = useRef<HTMLSpanElement>(null)
  const [uid] = useState(newSceneId)
  const view = useInView(root, animated)
  const inView = view.inView || !animated

  const motion = animated ? config.motion : 'off'
  const composite = motion !== 'off' && !crop
  const margin = portrait ? 0 : wide === true ? 60 : Math.max(0, Number(wide))
  const bounds = sceneBounds(portrait, margin, crop)
  const [, , width, height] = bounds
  const corner = portrait || crop ? 0 : radius
  const { wall } = roomPalette(config)

  return (
    <span
      ref={root}
      className={mergeClassNames(
        'scene_room',
        composite && 'scene_composite',
        'relative block h-auto w-full',
        className,
      )}
      style={{
        aspectRatio: `${width} / ${height}`,
        background: `linear-gradient(${wall[0]}, ${wall[1]})`,
        borderRadius: corner ? `${(100 * corner) / width}% / ${(100 * corner) / height}%` : undefined,
        overflow: composite || crop ? 'hidden' : undefined,
      }}
      data-motion={motion}
      data-paused={inView ? undefined : ''}
      aria-hidden
    >
      <SceneLayers
        config={config}
        uid={uid}
        away={activity !== 'focus'}
        motion={motion}
        composite={composite}
        portrait={portrait}
        margin={margin}
        bounds={bounds}
        corner={corner}
        cropped={Boolean(crop)}
        widgets={portrait ? [] : widgets}
        trying={trying}
        celebrate={celebrate}
        interactive={interactive}
        wakes={view.visits}
      />
    </span>
  )
}

function sceneBounds(portrait: boolean, margin: number, crop?: Bounds): Bounds {
  if (portrait) return [45, 15, 102, 102]
  if (margin > 0) return [-margin, 0, 240 + 2 * margin, 200]
  return crop ?? [0, 0, 240, 200]
}
