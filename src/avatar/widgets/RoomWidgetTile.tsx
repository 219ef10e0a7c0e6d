import { memo } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { AvatarConfig } from '../data/avatar'
import type { WidgetId } from '../data/roomWidgets'
import { roomPalette } from '../scene/roomPalette'
import { widgetArtTable } from './widgetArtTable'
import '../scene/scene.css'

export interface RoomWidgetTileProps {
  id: WidgetId
  /** The look whose wall is behind the widget. */
  config: AvatarConfig
  reacting?: boolean
  className?: string
}

/** One widget alone, for cards. */
export const RoomWidgetTile = memo(function RoomWidgetTile({
  id,
  config,
  reacting = false,
  className,
}: RoomWidgetTileProps) {
  const { Art, box } = widgetArtTable[id]
  const { wall } = roomPalette(config)
  return (
    <span
      // Out of sight the browser neither draws nor moves it.
      className={mergeClassNames('relative block overflow-hidden [content-visibility:auto]', className)}
      style={{ background: `linear-gradient(${wall[0]}, ${wall[1]})` }}
      aria-hidden
    >
      <svg
        // The string of lights is as long as the room, so a card shows the beginning of it. The rest have room for what they say.
        viewBox={id === 'lights' ? '0 -3 112 30' : `-5 -15 ${box[0] + 10} ${box[1] + 19}`}
        className="scene_room absolute inset-0 h-full w-full"
        data-motion={config.motion}
        aria-hidden
      >
        <g data-react={reacting ? '' : undefined}>
          <Art />
        </g>
      </svg>
    </span>
  )
})
