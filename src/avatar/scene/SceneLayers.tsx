import type { AvatarConfig } from '../data/avatar'
import { widgetsUseSlots } from '../data/roomWidgets'
import type { RoomWidgetLayerProps } from '../widgets/RoomWidgetLayer'
import { AvatarFigure } from './figure/AvatarFigure'
import { DeskArms } from './figure/DeskArms'
import { lazyArt } from './lazyArt'
import { DeskChair } from './room/DeskChair'
import { DeskItems } from './room/DeskItems'
import { DeskLamp } from './room/DeskLamp'
import { HiddenBrandMark } from './room/HiddenBrandMark'
import { RoomFloor } from './room/RoomFloor'
import { RoomPlant } from './room/RoomPlant'
import { RoomWall } from './room/RoomWall'
import { SceneDefs } from './room/SceneDefs'
import { StudyDesk } from './room/StudyDesk'
import { WindowView } from './room/WindowView'
import { roomPalette } from './roomPalette'
import { type Bounds, ScenePart } from './ScenePart'
import { styleVars } from './styleVars'
import './scene.css'

const RoomWidgetLayer = lazyArt<RoomWidgetLayerProps>(() =>
  import('../widgets/RoomWidgetLayer').then(file => ({ default: file.RoomWidgetLayer })),
)

type SceneLayersProps = Omit<RoomWidgetLayerProps, 'framing' | 'layer'> & {
  config: AvatarConfig
  uid: string
  away: boolean
  motion: AvatarConfig['motion']
  /** In layers, so that the body and the writing hand move without the rest being drawn again. */
  composite: boolean
  portrait: boolean
  /** How much more of the room is seen at each side. */
  margin: number
  bounds: Bounds
  corner: number
  cropped: boolean
}

const glass = { x: 152, y: 18, w: 66, h: 72 }

/** Everything drawn in a scene, from back to front. */
export function SceneLayers(props: SceneLayersProps) {
  const { config, uid, away, motion, composite, portrait, bounds, corner, cropped } = props
  const [x, y, width, height] = bounds
  const clip = `${uid}-frame`
  const definitions = (
    <>
      <SceneDefs uid={uid} theme={roomPalette(config)} glass={glass} />
      <clipPath id={clip}>
        <rect x={x} y={y} width={width} height={height} rx={corner} />
      </clipPath>
    </>
  )
  // Where nothing moves, the student is drawn anew in place of walking, and not at all while away.
  const isStill = motion === 'off'
  const pose = isStill ? String(away) : 'walking'
  const figure = !(isStill && away) && <AvatarFigure key={pose} config={config} away={away} uid={uid} />

  if (!composite) {
    return (
      <ScenePart bounds={bounds} clip={clip} crop={cropped} definitions={definitions}>
        <Background {...props} />
        {figure}
        {!portrait && (
          <>
            <StudyDesk avatar={config} />
            <DeskItems avatar={config} />
            <DeskArms key={pose} config={config} away={away} />
            <Foreground {...props} />
          </>
        )}
      </ScenePart>
    )
  }

  const pivot = (px: number, py: number) => `${(100 * (px - x)) / width}% ${(100 * (py - y)) / height}%`
  return (
    <>
      <ScenePart bounds={bounds} clip={clip} definitions={definitions}>
        <Background {...props} />
      </ScenePart>
      <ScenePart
        bounds={bounds}
        className="scene_bodyMotion"
        style={{ transformOrigin: pivot(96, 173), ...styleVars({ d: away ? '5s' : '4s', sy: 1.02 }) }}
      >
        {figure}
      </ScenePart>
      {!portrait && (
        <>
          <ScenePart bounds={bounds} clip={clip}>
            <StudyDesk avatar={config} />
            <DeskItems avatar={config} />
          </ScenePart>
          <ScenePart bounds={bounds} clip={clip}>
            <DeskArms config={config} away={away} part="rest" />
          </ScenePart>
          <ScenePart bounds={bounds} className="scene_handMotion" style={{ transformOrigin: pivot(125, 113) }}>
            <DeskArms config={config} away={away} part="write" />
          </ScenePart>
          <ScenePart bounds={bounds} clip={clip}>
            <Foreground {...props} />
          </ScenePart>
        </>
      )}
    </>
  )
}

function Background(props: SceneLayersProps) {
  const { config, uid, portrait, margin, widgets } = props
  const theme = roomPalette(config)
  const width = 240 + 2 * margin
  return (
    <>
      <g transform={`translate(${-margin})`}>
        <RoomWall uid={uid} width={width} height={164} lightAt={[185 + margin, 58]} />
      </g>
      {!portrait && (
        <>
          <WindowView
            avatar={config}
            theme={theme}
            uid={uid}
            glass={glass}
            ledge={widgetsUseSlots(widgets, ['sill-left', 'sill-right'])}
          />
          <g transform={`translate(${-margin})`}>
            <RoomFloor
              theme={theme}
              top={158}
              width={width}
              bottom={200}
              rug={{ cx: 108 + margin, cy: 188, rx: 92, ry: 8.5 }}
              pool={[185 + margin, 166]}
            />
          </g>
          <DeskWidgets {...props} layer="back" />
        </>
      )}
      <DeskChair />
    </>
  )
}

/** Without widgets their art isn't fetched. */
function DeskWidgets({
  layer,
  margin,
  widgets,
  trying,
  celebrate,
  interactive,
  wakes,
}: SceneLayersProps & { layer: 'back' | 'front' }) {
  return (
    widgets.length > 0 && (
      <RoomWidgetLayer framing="desk" {...{ layer, margin, widgets, trying, celebrate, interactive, wakes }} />
    )
  )
}

function Foreground(props: SceneLayersProps) {
  const { config, uid, motion, bounds, corner, cropped } = props
  const [x, y, width, height] = bounds
  return (
    <>
      <DeskLamp avatar={config} uid={uid} />
      <g transform="translate(112 68)">
        <RoomPlant avatar={config} />
      </g>
      <HiddenBrandMark framing="desk" wall={roomPalette(config).wall} alive={motion === 'lively'} shown={bounds} />
      <DeskWidgets {...props} layer="front" />
      <rect x={x} y={y} width={width} height={height} fill={`url(#${uid}-vignette)`} pointerEvents="none" />
      {!cropped && (
        <rect
          x={x + 0.5}
          y={y + 0.5}
          width={width - 1}
          height={height - 1}
          rx={corner}
          fill="none"
          stroke="#fff"
          strokeOpacity="0.1"
        />
      )}
    </>
  )
}
