/*
 * Draws the hair in front of the head: a cap shared by all styles, then the shapes of the chosen
 * one. The wrapping group sets the hair colour as fill, so solid shapes name no fill and lines
 * must switch it off. AvatarFigure places this over FaceBase and under FaceFeatures, which lets a
 * fringe cover the forehead while brows and eyes stay visible.
 */
import type { ReactNode } from 'react'
import type { AvatarConfig, AvatarHair } from '../../data/avatar'
import type { FigurePaints } from './figurePaints'

/** Under every style: the hair that covers the head. */
const cap =
  'M76.4 74.6C72.8 70.4 71.4 64 72 58C73.4 45 83 37 96 37C109 37 118.6 45 120 58C120.6 64 119.2 70.4 115.6 74.6C115.6 69 113.8 64 110.4 61C102 55.6 90 55.6 81.6 61C78.2 64 76.4 69 76.4 74.6Z'

/**
 * Five large circles with two small ones in the gaps at the top. The x value doubles as the React
 * key, so no two circles may share it.
 */
const curls = [
  { x: 76, y: 62, r: 8.6 },
  { x: 81.6, y: 50.4, r: 8.6 },
  { x: 95.8, y: 45.2, r: 8.6 },
  { x: 110.4, y: 50.4, r: 8.6 },
  { x: 116, y: 62, r: 8.6 },
  { x: 88.6, y: 45.6, r: 5.4 },
  { x: 103, y: 45.6, r: 5.4 },
]

/**
 * The full Record makes the type check demand an entry for every style, which is why HairFront
 * calls the result without a test. The entries are functions because the paints are known only at
 * render.
 */
const fronts: Record<AvatarHair, (paints: FigurePaints) => ReactNode> = {
  // A single closed path holds both the crown and the pointed fringe.
  short: paints => (
    <>
      <path d="M73.4 69C67.8 53.6 75.8 37.4 91 35C104.4 32.4 118.8 39 120.6 54C121.2 59.6 120 65 117.4 69C116.4 62.4 114.4 60 111.4 58.4C111.4 62 109.8 65 106.2 67.2C106.4 63.6 105 60.8 101.8 59C100.8 63 97.6 66.4 92 67.8C93.4 64.6 93.2 62 91.6 59.6C88.4 63.2 83.8 65.8 78.2 66.4C76.2 66.8 74.6 67.4 73.4 69Z" />
      <Highlight paints={paints} d="M78.8 52.6C80.8 46.6 85.2 42.4 91.4 40.8" width={1.7} />
    </>
  ),
  // Two pieces in the same fill would melt into one, so a darker line is drawn over their meeting
  // edge near x 87 to mark the parting. It has to come after both.
  side: paints => (
    <>
      <path d="M86.4 44.6C90 36.6 100 32.6 109 35.6C119 39 122.8 48.6 121.2 59C120.6 65 119 70.4 115.6 74.6C115.6 70.4 115 67 113.4 64.8C100.4 67 88 58.4 86.4 44.6Z" />
      <path d="M86.8 44.8C87 53 83 60.4 76.8 65.6C75.8 67.4 75.6 69.6 75.8 72C71.4 65 70.8 57 72.8 50.4C75.4 43.6 80.6 39.6 88 38.4Z" />
      <path
        d="M86.6 47C86.2 44 87 41.4 88.8 39.4"
        fill="none"
        stroke={paints.hairShade}
        strokeWidth="1.4"
        strokeOpacity="0.8"
      />
      <Highlight paints={paints} d="M94.4 44.4C99 40.6 105.6 40.2 110.8 43.2" />
    </>
  ),
  // The circles give the bumpy outline, and the path joins them and forms the scalloped fringe.
  // Since they all share one colour, the small dark hooks are what makes single curls readable.
  curls: paints => (
    <>
      {curls.map(({ x, y, r }) => (
        <circle key={x} cx={x} cy={y} r={r} />
      ))}
      <path d="M77.6 58C76.8 65.4 85.6 67.4 88 61.6C90 66.8 98 66.6 99.4 61C101.6 66.2 110.2 66 111.6 60.4C113 58 113 54 110 52L82 52Z" />
      <path
        d="M83.4 57.2C81.8 60 85.4 61.6 86.6 59.2M94 55.6C92.4 58.6 96.2 60.2 97.4 57.6M105.4 56.2C103.8 59.2 107.6 60.8 108.8 58.2M88.4 50.8C90.6 49 93 50.4 92.2 52.4M102.6 50.4C104.8 48.8 107 50.2 106.2 52.2"
        fill="none"
        stroke={paints.hairShade}
        strokeWidth="1.3"
        strokeOpacity="0.7"
      />
      <Highlight
        paints={paints}
        d="M71.8 60C72.6 57 75.4 55.4 78.4 56M77 48.4C78.4 45.4 81.6 44 84.8 44.8M91.8 42.4C93.6 39.8 97.4 39.2 100 41.2"
        width={1.4}
      />
    </>
  ),
  // The stroke has the same colour as the fill. Its width of 2 adds one unit all round, and the
  // round joins blunt the tips of the spikes.
  spiky: paints => (
    <>
      <path
        d="M75.6 69C72 64.6 70.6 59.4 71.8 53Q70.7 50.5 69.6 46.8Q74.9 46 76.7 44.6Q76.2 40.4 76.6 35.3Q82.4 37.3 85 37.3Q86.2 32 89 26.2Q94.3 31.6 97 34Q100.2 30 105 26.1Q107.2 34 108.3 37.9Q112.1 36.6 117.1 36Q116.2 42.7 116.2 45.6Q119.4 46.5 123.2 48.2Q120.2 51.8 120.1 53.2C121.4 59.4 120 64.6 116.4 69Q115.4 63.4 112.6 59.4Q110.6 63.4 106 65.8Q106 61.6 103 58.8Q100.4 63.6 94.6 66Q95 61.8 92.6 58.8Q89.4 63.6 83.4 65.4Q83.8 62.2 82.6 59.6Q77.6 63 75.6 69Z"
        stroke={paints.hair}
        strokeWidth="2"
        strokeLinejoin="round"
      />
      <Highlight paints={paints} d="M81.4 47.4L79.4 43.2M92 42.8L91.4 37.6M103.6 43.4L104.8 38.6" width={1.3} />
    </>
  ),
  // The fringe parts at x 96. The second path is a lock on each side that runs down to about y
  // 115, past the chin at 98, and lies over the torso in front of the mass from HairBack.
  long: paints => (
    <>
      <path d="M96 57C92 61.6 86 66 77.6 69L68.6 68C68.6 50 77 37 96 37C115 37 123.4 50 123.4 68L114.4 69C106 66 100 61.6 96 57Z" />
      <path d="M78.2 62C76 70 76.2 78 78.2 85C80.4 92 82.4 103 79.6 114.6C74.6 110.6 71 104.6 70.4 97C70.2 86 70 74 72.6 60ZM113.8 62C116 70 115.8 78 113.8 85C111.6 92 109.6 103 112.4 114.6C117.4 110.6 121 104.6 121.6 97C121.8 86 122 74 119.4 60Z" />
      <Highlight paints={paints} d="M77.8 55.4C79.4 49 83.6 44.4 89.2 42.2" />
    </>
  ),
  // The side locks end near y 97, level with the lower edge of the mass in HairBack. Changing the
  // length means changing both.
  bob: paints => (
    <>
      <path d="M74 66L68 66C68.4 50 77 37 96 37C115 37 123.6 50 124 66L118 66C114.4 67.6 110.6 66.8 107.8 64.6C104 67.6 99.2 67.8 95.6 65.6C91.6 68 86.6 67.6 83.6 65C80.8 67 77 67.6 74 66Z" />
      <path d="M78.4 62C76 70 76.2 77 77.8 83C79 87.6 79.4 92 78.4 96.6L71 95L70.4 62ZM113.6 62C116 70 115.8 77 114.2 83C113 87.6 112.6 92 113.6 96.6L121 95L121.6 62Z" />
      <Highlight paints={paints} d="M77.8 55.4C79.4 49 83.6 44.4 89.2 42.2" />
    </>
  ),
  // The tail itself is in HairBack and starts at 114, 58. The tie is drawn here beside that point,
  // so the two must move together.
  ponytail: paints => (
    <>
      <path d="M75.2 68C70.8 51 80 36.2 96 36.2C111 36.2 121 47 119.4 60C118.8 64 117.8 66.6 116.6 69C115.4 64 112 60.6 107 58.8C100 66 88 68.6 78 65.6C76.8 66.2 76 67 75.2 68Z" />
      <path
        d="M88 58.6C95 56.4 101 52 104.6 46M97 61C103 58.6 108 54.4 110.8 49.4"
        fill="none"
        stroke={paints.hairShade}
        strokeWidth="1.2"
        strokeOpacity="0.6"
      />
      <circle cx="116.8" cy="56.4" r="2.8" fill={paints.tie} />
      <Highlight paints={paints} d="M78.4 54C80.4 47.8 84.8 43.4 90.6 41.4" />
    </>
  ),
  // The band in the tie colour crosses the place where the knot, drawn earlier by HairFront, meets
  // the crown.
  bun: paints => (
    <>
      <path d="M75.2 69C71.4 51 80 37.6 96 37.6C112 37.6 120.6 51 116.8 69C115.4 64.8 112.6 61.8 108.6 60C106.4 59 103.8 58 101.4 56.8C95.6 62.4 86.6 66 77.8 66C76.6 66.8 75.8 67.8 75.2 69Z" />
      <path d="M87.2 39.4C92.4 42 99.6 42 104.8 39.4" fill="none" stroke={paints.tie} strokeWidth="3.2" />
      <Highlight paints={paints} d="M78.6 54C80 49.6 82.8 46.4 86.6 44.4" />
    </>
  ),
}

/**
 * The knot of the bun goes under the cap: its circle reaches down to y 43.6 and the cap starts at
 * 37, so the overlap is hidden. The entry in fronts is called as a plain function, not rendered as
 * a component, so it must not use hooks: they would belong to HairFront and change with the style.
 */
export function HairFront({ config, paints }: { config: AvatarConfig; paints: FigurePaints }) {
  return (
    <g fill={paints.hair} strokeLinecap="round">
      {config.hair === 'bun' && (
        <>
          <circle cx="96" cy="32" r="11.6" />
          <Highlight paints={paints} d="M88.6 30C89.6 26.6 92 24.6 95.2 24.2" width={1.5} />
        </>
      )}
      <path d={cap} />
      {fronts[config.hair](paints)}
    </g>
  )
}

/**
 * Needs the group in HairFront around it, which supplies the round line ends. Without its own
 * `none` it would inherit the hair fill and become a solid patch.
 */
function Highlight({ paints, d, width = 1.6 }: { paints: FigurePaints; d: string; width?: number }) {
  return <path d={d} fill="none" stroke={paints.hairHi} strokeWidth={width} strokeOpacity="0.85" />
}
