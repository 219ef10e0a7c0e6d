/*
 * Draws the forearms for the desk pose with fixed joints, as a counterpart to the arms
 * AvatarFigure draws while away. Each arm is a FigureArm with a hand shape painted over its end.
 */
import type { AvatarConfig } from '../../data/avatar'
import { AwayMotion } from './AwayMotion'
import { FigureArm } from './FigureArm'
import { type FigurePaints, figurePaints, inShade } from './figurePaints'

/**
 * `rest` leaves out the writing arm and `write` the resting one, so a caller can put the two in
 * different layers.
 */
type DeskArmsProps = { config: AvatarConfig; away: boolean; part?: 'all' | 'rest' | 'write' }

/** The forearms on the desk top: one rests, the other writes. */
export function DeskArms({ config, away, part = 'all' }: DeskArmsProps) {
  const paints = figurePaints(config)
  // Both returns have AwayMotion at the root, so React keeps the same instance and its memory of
  // the last away value. That is what lets the arms glide in on return, while `empty` skips the
  // walk out when there is nothing to show.
  if (away) return <AwayMotion away empty />
  return (
    <AwayMotion away={false}>
      {part !== 'write' && <RestingArm paints={paints} />}
      {part !== 'rest' && (
        <g className="scene_write">
          <WritingArm paints={paints} />
        </g>
      )}
    </AwayMotion>
  )
}

/**
 * The finger lines come last because the hand fill would cover them.
 */
function RestingArm({ paints }: { paints: FigurePaints }) {
  return (
    <>
      <FigureArm shoulder={[68, 113]} elbow={[57, 141.5]} hand={[77, 144.6]} paints={paints} />
      <path
        d="M77.6 139.7C82.4 139.1 87.9 140.8 89.3 143.5C90.6 146 88.9 149.2 85 149.8C82 150.3 78.6 150.2 76.8 149.6C79.4 146.6 79.6 142.9 77.6 139.7Z"
        fill={paints.skin}
      />
      <path
        d="M89 144.6L84.6 144.3M88.4 147.5L84.3 147.2"
        fill="none"
        stroke={paints.skinDeep}
        strokeWidth="0.8"
        strokeLinecap="round"
        strokeOpacity="0.55"
      />
    </>
  )
}

/**
 * The pencil lies between sleeve and hand, so the fingers close over it. inShade darkens the cloth
 * but not the skin, so both hands match.
 */
function WritingArm({ paints }: { paints: FigurePaints }) {
  return (
    <>
      <FigureArm shoulder={[124, 113]} elbow={[135, 141.5]} hand={[115, 144.6]} paints={inShade(paints)} />
      <g fill="none" strokeWidth="2.8">
        <path d="M106 144.6L116 134.6" stroke="#F2B84B" />
        <path d="M116 134.6L118 132.6" stroke="#E98B95" strokeLinecap="round" />
      </g>
      <path d="M103 147.6L105 143.6L107 145.6Z" fill="#F3D9A6" />
      <path d="M103 147.6L103.8 146L104.6 146.8Z" fill="#3A2B2E" />
      <path
        d="M114.6 139.7C110.6 138.9 106.6 140.3 105.2 142.4C104.2 143.9 105 145.4 106.5 145.4C105.6 146.9 106 148.6 107.7 149.2C110 150 113.4 150 115.2 149.6C112.8 146.6 112.6 142.9 114.6 139.7Z"
        fill={paints.skin}
      />
      <path
        d="M106.5 145.4L110 144.6"
        fill="none"
        stroke={paints.skinDeep}
        strokeWidth="0.8"
        strokeLinecap="round"
        strokeOpacity="0.55"
      />
    </>
  )
}
