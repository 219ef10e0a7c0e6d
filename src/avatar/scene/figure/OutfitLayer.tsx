/*
 * Adds the details of a garment to a torso that AvatarFigure has already filled with the outfit
 * colour. It is used in two passes, body before the neck is painted and collar after it, and each
 * pass looks the garment up in its own map. The jacket has an entry in both maps. Several drawings
 * clip to `-body` under the uid, so that clip path must exist in the same page.
 */
import type { ReactNode } from 'react'
import { type AvatarConfig, avatarGarment } from '../../data/avatar'
import { cream, type FigurePaints, shirtWhite } from './figurePaints'

type Garment = ReturnType<typeof avatarGarment>
/**
 * The uid is passed along for the clip path reference; drawings that do not clip leave it out.
 */
type Draw = (paints: FigurePaints, uid: string) => ReactNode

/**
 * An open curve meant to be stroked. Four garments share it, each with its own width and colour.
 */
const crewNeck = 'M87.2 98.6C87.2 103.8 90.6 106.4 96 106.4C101.4 106.4 104.8 103.8 104.8 98.6'
/**
 * Two closed flaps that meet at 96, 106.6.
 */
const collarPoints =
  'M87.6 95.4C88.6 100 91.6 104 96 106.6L90.2 113L81.8 102.8C83 99.8 85 97.2 87.6 95.4ZM104.4 95.4C103.4 100 100.4 104 96 106.6L101.8 113L110.2 102.8C109 99.8 107 97.2 104.4 95.4Z'
/**
 * The V of the neckline, used by cardigan and vest. Both also draw edges that run to its tip at
 * 96, 124, so moving the tip means moving those lines too.
 */
const opening = 'M81 95L96 124L111 95Z'

/** Over the torso, under the neck. */
const bodies: Partial<Record<Garment, Draw>> = {
  // The neck is painted later and covers the middle of the hood. Each cord is a thin line with a
  // thicker end that starts one unit before the thin one stops, so no gap shows.
  hoodie: ({ outfitShade, outfitDeep }) => (
    <>
      <path
        d="M76 101.6C78 95 86 93.6 96 93.6C106 93.6 114 95 116 101.6C117 109.6 107 114.6 96 114.6C85 114.6 75 109.6 76 101.6Z"
        fill={outfitShade}
      />
      <path
        d="M82.4 101C84 108.4 90 110.6 96 110.6C102 110.6 108 108.4 109.6 101"
        stroke={outfitDeep}
        strokeWidth="2.2"
        strokeOpacity="0.75"
      />
      <path d="M79 106.6C82.4 110.6 87.4 112.6 92.6 113" stroke="#fff" strokeWidth="1.1" strokeOpacity="0.25" />
      <path d="M90.6 111.6L89.8 122.4M101.4 111.6L102.2 120.8" stroke={cream} strokeWidth="1.5" />
      <path d="M89.8 121.4L89.6 124.6M102.2 119.8L102.4 123" stroke={cream} strokeWidth="2.4" />
      <path d="M82.6 129.6L109.4 129.6L114 142L114 146L78 146L78 142Z" fill={outfitShade} fillOpacity="0.75" />
    </>
  ),
  sweater: ({ outfitDeep }) => (
    <>
      <path d={crewNeck} stroke={outfitDeep} strokeWidth="3.4" />
      <path d="M87.8 106.4C92 109.4 100 109.4 104.2 106.4" stroke="#fff" strokeWidth="0.9" strokeOpacity="0.2" />
    </>
  ),
  // The collar is last because it has to cover the top of the button strip, which begins at y 104.
  shirt: ({ outfitShade, outfitDeep }) => (
    <>
      <rect x="92.6" y="104" width="6.8" height="42" fill={outfitShade} fillOpacity="0.55" />
      <path d="M99.4 106L99.4 146" stroke={outfitDeep} strokeWidth="0.8" strokeOpacity="0.6" />
      {[115, 123, 131, 139].map(y => (
        <circle key={y} cx="96" cy={y} r="1.3" fill="#fff" />
      ))}
      <path
        d="M106 117.6L118 117.6L118 126C116 128.4 108 128.4 106 126Z"
        fill={outfitShade}
        fillOpacity="0.35"
        stroke={outfitDeep}
        strokeWidth="0.7"
      />
      <path d={collarPoints} fill="#F6F6FA" stroke="#C9CCD8" strokeWidth="0.8" />
    </>
  ),
  tee: ({ outfitShade }) => <path d={crewNeck} stroke={outfitShade} strokeWidth="3" />,
  // The stripes are 3.6 high and 8 apart, which leaves 4.4 of the outfit colour between them. They
  // are plain bars from x 58 to 134, and the clip path cuts them to the torso.
  striped: ({ tie }, uid) => (
    <>
      <g clipPath={`url(#${uid}-body)`} fill={tie} opacity="0.9">
        {[106, 114, 122, 130, 138].map(y => (
          <rect key={y} x="58" y={y} width="76" height="3.6" />
        ))}
      </g>
      <path d={crewNeck} stroke={cream} strokeWidth="3" />
    </>
  ),
  // The front edges are stroked over the cream V to cover its cut sides. The buttons start at y
  // 127, just below the tip where the two fronts meet.
  cardigan: ({ outfitShade, outfitDeep }, uid) => (
    <g clipPath={`url(#${uid}-body)`}>
      <path d={opening} fill={cream} />
      <path d={crewNeck} stroke="#D9D3C4" strokeWidth="1.6" />
      <path d="M82.4 95L96 124L96 148M109.6 95L96 124" stroke={outfitShade} strokeWidth="3" />
      <path d="M84.2 95L96 120.6L107.8 95M96 124L96 148" stroke={outfitDeep} strokeWidth="0.8" />
      {[127, 134, 141].map(y => (
        <circle key={y} cx="96" cy={y} r="1.5" fill={cream} />
      ))}
    </g>
  ),
  // The order is shirt, tie, collar, then the vest edges over them all. The collar sits between
  // two clipped groups so that its flaps are drawn whole. The shirt colour is the one figurePaints
  // gives to the sleeves of a vest, so arms and chest match.
  vest: ({ outfitShade, outfitDeep, tie }, uid) => (
    <>
      <g clipPath={`url(#${uid}-body)`}>
        <path d={opening} fill={shirtWhite} />
        <path d="M93.4 106.4H98.6L98 110L100 119L96 124L92 119L94 110Z" fill={tie} />
        <path d="M94 110H98" stroke={outfitDeep} strokeWidth="0.9" strokeOpacity="0.5" />
      </g>
      <path
        d="M87.6 95.4C88.6 100 91.6 104 96 106.6L91.2 112L85 101.6ZM104.4 95.4C103.4 100 100.4 104 96 106.6L100.8 112L107 101.6Z"
        fill="#F6F6FA"
        stroke="#C9CCD8"
        strokeWidth="0.8"
      />
      <g clipPath={`url(#${uid}-body)`}>
        <path d="M79.6 95L96 124L112.4 95" stroke={outfitShade} strokeWidth="3" />
        <path d="M81.4 95L96 120.8L110.6 95" stroke={outfitDeep} strokeWidth="0.8" />
      </g>
    </>
  ),
  // The zip is a dashed cream line over a darker one. Flat ends matter here: the round ends
  // inherited from the group would add 0.5 to both sides of a dash and shrink the gap of 1.2 to
  // 0.2.
  jacket: ({ outfitDeep, tie }, uid) => (
    <>
      <g clipPath={`url(#${uid}-body)`}>
        <path d="M58 94L134 94L134 117L96 121L58 117Z" fill={outfitDeep} fillOpacity="0.55" />
        <path d="M58 117L96 121L134 117" stroke={tie} strokeWidth="1.6" />
      </g>
      <path d="M96 106L96 146" stroke={outfitDeep} strokeWidth="2.2" />
      <path d="M96 107L96 146" stroke={cream} strokeWidth="1" strokeDasharray="1 1.2" strokeLinecap="butt" />
    </>
  ),
}

/** Over the neck. */
const collars: Partial<Record<Garment, Draw>> = {
  // Wider than the neck, so it wraps over the lower part of it. There is no entry in the body map,
  // which leaves the torso plain.
  turtleneck: ({ outfitShade, outfitDeep }) => (
    <>
      <path d="M85.4 95.4C91 98.6 101 98.6 106.6 95.4L108.4 104.4C102 108.8 90 108.8 83.6 104.4Z" fill={outfitShade} />
      <path d="M85.4 95.6C91 98.8 101 98.8 106.6 95.6" stroke={outfitDeep} strokeWidth="1.5" strokeOpacity="0.55" />
      <path
        d="M88.6 99.4L87.8 104M92.2 100.4L91.8 105M96 100.6L96 105.4M99.8 100.4L100.2 105M103.4 99.4L104.2 104"
        stroke={outfitDeep}
        strokeWidth="0.8"
        strokeOpacity="0.4"
      />
    </>
  ),
  // Covers the upper end of the zip from the body pass, which starts at y 106, and so repeats a
  // short piece of zip with its pull on top.
  jacket: ({ outfitDeep }) => (
    <>
      <path d="M84 95.6C91 99.6 101 99.6 108 95.6L110 103.6C102 109 90 109 82 103.6Z" fill={outfitDeep} />
      <path d="M85.4 98C91.6 101.4 100.4 101.4 106.6 98" stroke="#fff" strokeWidth="0.9" strokeOpacity="0.25" />
      <path d="M96 99L96 109" stroke={cream} strokeWidth="1.4" />
      <path d="M96 109L96 113" stroke={cream} strokeWidth="2.4" />
    </>
  ),
}

type OutfitLayerProps = { config: AvatarConfig; paints: FigurePaints; uid: string; layer: 'body' | 'collar' }

export function OutfitLayer({ config, paints, uid, layer }: OutfitLayerProps) {
  // A garment missing from the chosen map yields undefined, and the optional call below then
  // leaves the group empty. A tee, for instance, draws nothing in the collar pass.
  const draw = (layer === 'body' ? bodies : collars)[avatarGarment(config)]
  // Shapes inherit no fill and round line ends, so each solid shape has to name its fill.
  return (
    <g fill="none" strokeLinecap="round" strokeLinejoin="round">
      {draw?.(paints, uid)}
    </g>
  )
}
