import { useRef, useState } from 'react'
import { useInView } from '@/ui/activity/visibility'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { AvatarConfig } from '../data/avatar'
import { placedWidgets, type WidgetId, widgetsUseSlots } from '../data/roomWidgets'
import { RoomWidgetLayer } from '../widgets/RoomWidgetLayer'
import { widgetArtTable } from '../widgets/widgetArtTable'
import { FloorLamp } from './room/FloorLamp'
import { HiddenBrandMark } from './room/HiddenBrandMark'
import { RoomFloor } from './room/RoomFloor'
import { RoomPlant } from './room/RoomPlant'
import { RoomWall } from './room/RoomWall'
import { SceneDefs } from './room/SceneDefs'
import { WallShelf } from './room/WallShelf'
import { WindowView } from './room/WindowView'
import { roomPalette } from './roomPalette'
import type { Bounds } from './ScenePart'
import './scene.css'

export interface RoomSceneProps {
  config: AvatarConfig
  /** Room widgets to show in place of those of the look. */
  widgets?: readonly WidgetId[]
  trying?: WidgetId | null
  celebrate?: WidgetId | null
  interactive?: boolean
  animated?: boolean
  /** The part of the room to show; it fills the element. */
  crop?: Bounds
  className?: string
}

const glass = { x: 147, y: 15, w: 80, h: 74 }

let rooms = 0
const newRoomId = () => `room-${++rooms}`

/** The avatar's whole room, from back to front, without the student. */
export function RoomScene({
  config,
  widgets = placedWidgets(config.widgets),
  trying,
  celebrate,
  interactive,
  animated = true,
  crop,
  className,
}: RoomSceneProps) {
  const root = useRef<SVGSVGElement>(null)
  const [uid] = useState(newRoomId)
  const { inView, visits } = useInView(root, animated)
  const isSeen = inView || !animated

  const theme = roomPalette(config)
  const motion = animated ? config.motion : 'off'
  const bounds: Bounds = crop ?? [0, 0, 360, 160]
  // A frame that is higher than the room gets more wall and more floor.
  const top = Math.min(0, bounds[1])
  const bottom = Math.max(160, bounds[1] + bounds[3])
  const layer = { framing: 'room', trying, celebrate, interactive } as const
  const between = (from: number, to: number) =>
    widgets.filter(id => widgetArtTable[id].room.z >= from && widgetArtTable[id].room.z < to)

  return (
    <svg
      ref={root}
      viewBox={bounds.join(' ')}
      preserveAspectRatio={crop ? 'xMidYMid slice' : undefined}
      className={mergeClassNames('scene_room block w-full', crop ? 'h-full' : 'h-auto', className)}
      data-motion={motion}
      data-paused={isSeen ? undefined : ''}
      aria-hidden
    >
      <SceneDefs uid={uid} theme={theme} glass={glass} />
      <g transform={`translate(0 ${top})`}>
        <RoomWall uid={uid} width={360} height={122 - top} lightAt={[187, 56 - top]} />
      </g>
      <WindowView
        avatar={config}
        theme={theme}
        uid={uid}
        glass={glass}
        ledge={widgetsUseSlots(widgets, ['sill-left', 'sill-right'])}
      />
      <RoomWidgetLayer {...layer} widgets={between(0, 15)} wakes={visits} />
      <WallShelf avatar={config} board={widgetsUseSlots(widgets, ['shelf'])} />
      <RoomWidgetLayer {...layer} widgets={between(15, 35)} />
      <RoomFloor
        theme={theme}
        top={116}
        width={360}
        bottom={bottom}
        rug={{ cx: 118, cy: 145.5, rx: 98, ry: 11 }}
        pool={[187, 127]}
      />
      <FloorLamp avatar={config} uid={uid} />
      <RoomPlant avatar={config} />
      <HiddenBrandMark framing="room" wall={theme.wall} alive={motion === 'lively'} shown={bounds} />
      <RoomWidgetLayer {...layer} widgets={between(35, 100)} />
      <rect y={top} width="360" height={bottom - top} fill={`url(#${uid}-vignette)`} pointerEvents="none" />
    </svg>
  )
}
