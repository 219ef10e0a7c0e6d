/*
 * Stacks the SVG layers of the figure, where each later layer covers the earlier ones.
 * figurePaints works out the colours once from the config, and the layers share that one object.
 * The gradient and clip path ids start with uid, and OutfitLayer and FaceBase build ids on the
 * same prefix, so two figures on one page need different uids. The away flag changes the legs, the
 * face and the breathing pace, and it also decides who draws the arms: this component while away,
 * DeskArms at the desk.
 */
import { type AvatarConfig, avatarGender } from '../../data/avatar'
import { tintHex } from '../artColors'
import { styleVars } from '../styleVars'
import { AwayMotion } from './AwayMotion'
import { FaceBase } from './FaceBase'
import { FaceFeatures } from './FaceFeatures'
import { FigureArm } from './FigureArm'
import { cream, figurePaints, inShade } from './figurePaints'
import { Glasses } from './Glasses'
import { HairBack } from './HairBack'
import { HairFront } from './HairFront'
import { Headphones } from './Headphones'
import { OutfitLayer } from './OutfitLayer'
import { torso } from './torso'

/**
 * The neck is painted between the two OutfitLayer passes, so a hood lies behind it and a
 * turtleneck covers it. OutfitLayer also relies on the `-body` clip path defined here. The away
 * arms come last; a long sleeve is stroked right up to the hand point, so the skin circles have to
 * follow it to show as hands.
 */
export function AvatarFigure({ config, away, uid }: { config: AvatarConfig; away: boolean; uid: string }) {
  const paints = figurePaints(config)
  return (
    <AwayMotion away={away}>
      <defs>
        <linearGradient id={`${uid}-shirt`} x1="0" y1="0" x2="0.9" y2="1">
          <stop stopColor={tintHex(paints.outfit, 0.08)} />
          <stop offset="1" stopColor={paints.outfitShade} />
        </linearGradient>
        <clipPath id={`${uid}-body`}>
          <path d={torso} />
        </clipPath>
      </defs>
      <g className="scene_breathe" style={styleVars({ d: away ? '5s' : '4s', sy: 1.02 })}>
        <HairBack config={config} paints={paints} />
        <Legs away={away} />
        <path d={torso} fill={`url(#${uid}-shirt)`} />
        <path
          d="M56 118.6L71.4 119.4C73 128 70 138 66 146L56 146ZM136 118.6L120.6 119.4C119 128 122 138 126 146L136 146Z"
          fill={paints.outfitDeep}
          fillOpacity="0.35"
          clipPath={`url(#${uid}-body)`}
        />
        <OutfitLayer config={config} paints={paints} uid={uid} layer="body" />
        <path
          d="M88.6 90L103.4 90L103.4 98.4C103.4 102.4 100.4 105 96 105C91.6 105 88.6 102.4 88.6 98.4Z"
          fill={paints.skin}
        />
        <path d="M88.6 92L103.4 92L103.4 98C99 101 93 101 88.6 98Z" fill={paints.skinDeep} fillOpacity="0.45" />
        <OutfitLayer config={config} paints={paints} uid={uid} layer="collar" />
        <FaceBase paints={paints} uid={uid} />
        <HairFront config={config} paints={paints} />
        <FaceFeatures paints={paints} gender={avatarGender(config)} away={away} />
        {config.glasses !== 'none' && <Glasses shape={config.glasses} />}
        {config.headphones && <Headphones accent={paints.accent} />}
        {away && (
          <>
            <FigureArm shoulder={[68, 113]} elbow={[56, 135]} hand={[68, 144]} paints={paints} />
            <FigureArm shoulder={[124, 113]} elbow={[137, 133]} hand={[128, 143]} paints={inShade(paints)} />
            <circle cx="69.4" cy="145" r="4.6" fill={paints.skin} />
            <circle cx="127" cy="144.6" r="4.6" fill={paints.skin} />
          </>
        )}
      </g>
    </AwayMotion>
  )
}

/**
 * The trousers are painted after the shoes and reach down to about y 171, which hides the shoe
 * tops that begin near y 165. These colours are fixed and do not follow the config.
 */
function Legs({ away }: { away: boolean }) {
  return (
    <g className={away ? 'scene_waddle' : undefined}>
      <path
        fill={cream}
        d="M72 167C75.6 165.4 85.4 165.4 89 167C91.4 169 92.4 172 92.4 175.4H67.6C67.6 172 69 169 72 167ZM103 167C106.6 165.4 116.4 165.4 120 167C123 169 124.4 172 124.4 175.4H99.6C99.6 172 100.6 169 103 167Z"
      />
      <path d="M68 176.2H92M100 176.2H124" stroke="#C9CCD8" strokeWidth="2.2" strokeLinecap="round" />
      <path
        d="M65 141H127C128.4 150 127.4 160 124.4 169.6C118 171.6 106 171.6 99.8 169.6L96 155L92.2 169.6C86 171.6 74 171.6 67.6 169.6C64.6 160 63.6 150 65 141Z"
        fill="#4F4A6E"
      />
      <path
        d="M72.4 150C71.4 156 72 162 73.2 166.4"
        fill="none"
        stroke="#fff"
        strokeWidth="2"
        strokeLinecap="round"
        strokeOpacity="0.08"
      />
    </g>
  )
}
