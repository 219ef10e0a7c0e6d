/*
 * Draws a sleeping cat as an SVG fragment. It keeps no state of its own: the scene classes carry
 * the motion, and the sleeping and waking eyes are both in the markup at once, in groups with
 * different classes. Pieces are painted from back to front, cushion, body, tail, paws, head,
 * letters and bubble, because SVG takes its depth from that order. CatArt defines the gradients
 * and clips, and Tail and Eyes reach them through the prefix they are given.
 */
import { SpeechBubble } from '../../scene/SpeechBubble'
import { styleVars } from '../../scene/styleVars'
import { Fade, useArtId } from './artPaints'

const dark = '#1E1C22'
/**
 * The paws are as white as the fur, so this line is what separates them from the body behind.
 */
const outline = '#B4ABC0'
/**
 * Centres of the eyes, left first. They add up to 36, so both are 5.6 from the middle of the head
 * at x = 18. Eyes depends on the order and uses the values as keys.
 */
const eyes = [12.4, 23.6]
/**
 * The first entry draws M9 3.4h3l-3 3h3, a letter 3 wide and 3 high. The place in the list sets
 * the delays of 0s, 1.1s and 2.2s. The size doubles as the React key, so no two may be equal.
 */
const letters = [
  { x: 9, y: 3.4, size: 3 },
  { x: 10.4, y: 3, size: 3.5 },
  { x: 11.6, y: 2.6, size: 4 },
]

/** A cat asleep on its cushion. A tap wakes it for a moment. */
export function CatArt() {
  // Ids count for the whole document, so each gradient and clip carries this prefix and each url
  // has to repeat it. The body's clip is applied inside the breathing group, so it stretches
  // together with the fur.
  const uid = useArtId()
  return (
    <>
      <defs>
        <Fade id={`${uid}-fur`} colors={['#FFFFFF', '#F4F1F7', '#DAD4E2']} />
        <Fade id={`${uid}-iris`} colors={['#F2D66A', '#C2A23A', '#7E7A28']} />
        <radialGradient id={`${uid}-cushion`} cy="0.3" r="0.7">
          <stop stopColor="#F9B8CD" />
          <stop offset="0.6" stopColor="#E97FA3" />
          <stop offset="1" stopColor="#D2668D" />
        </radialGradient>
        <clipPath id={`${uid}-body`}>
          <path d={body} />
        </clipPath>
        <clipPath id={`${uid}-head`}>
          <path d={head} />
        </clipPath>
      </defs>
      <ellipse cx="36" cy="36.2" rx="33" ry="2.4" fillOpacity="0.2" />
      <g strokeLinecap="round">
        <path d="M5 30.6L1.6 33.4M67 30.6L69.4 33.4" stroke="#A9466B" strokeWidth="1.8" />
        <ellipse cx="36" cy="31" rx="32.4" ry="5.8" fill="#A9466B" />
        <ellipse cx="36" cy="28.6" rx="32.4" ry="6.6" fill={`url(#${uid}-cushion)`} />
        <ellipse
          cx="36"
          cy="28.6"
          rx="29.4"
          ry="4.9"
          fill="none"
          stroke="#fff"
          strokeWidth="0.7"
          strokeDasharray="1.8 1.8"
          strokeOpacity="0.55"
        />
      </g>
      <g strokeLinecap="round" strokeLinejoin="round">
        <g className="scene_breathe" style={styleVars({ d: '3.8s', sy: 1.06 })}>
          <path d={body} fill={`url(#${uid}-fur)`} stroke={outline} strokeWidth="0.8" />
          <g clipPath={`url(#${uid}-body)`}>
            <path d="M34 3C40 13 47 16.6 53.4 15.8C60 15 62 19.6 68 18.6V2Z" fill={dark} />
            <path d="M40 8.4C47 8.6 53 11 57 14.6" fill="none" stroke="#fff" strokeWidth="1" strokeOpacity="0.16" />
          </g>
          <path d="M44.4 29.6C42 23 46.4 18.4 52.4 19.2" fill="none" stroke={outline} strokeWidth="0.9" />
        </g>
        <Tail uid={uid} />
        <Paw x={12.6} />
        <g className="scene_knead scene_lv">
          <Paw x={21.8} />
        </g>
        <g className="scene_catHead">
          <g className="scene_catDoze">
            <Ear side="left" />
            <Ear side="right" />
            <path d={head} fill={`url(#${uid}-fur)`} stroke={outline} strokeWidth="0.8" />
            <g clipPath={`url(#${uid}-head)`}>
              <path
                d="M4 6H16.6C17 12 16.2 17.6 13.4 20.2C10.6 22.4 7 21 4 19ZM32 6H19.4C19 12 19.8 17.6 22.6 20.2C25.4 22.4 29 21 32 19Z"
                fill={dark}
              />
            </g>
            <Eyes uid={uid} />
            <g fill="#F4A3B4">
              <ellipse cx="10.4" cy="22.8" rx="2.2" ry="1.2" fillOpacity="0.55" />
              <ellipse cx="25.6" cy="22.8" rx="2.2" ry="1.2" fillOpacity="0.55" />
              <path d="M16.6 20.2H19.4C19.8 20.2 19.9 20.6 19.6 20.9L18.4 22C18.2 22.2 17.8 22.2 17.6 22L16.4 20.9C16.1 20.6 16.2 20.2 16.6 20.2Z" />
            </g>
            <path
              d="M15.4 23.2C16.2 24.3 17.6 24.2 18 22.9C18.4 24.2 19.8 24.3 20.6 23.2"
              fill="none"
              stroke="#8C8096"
              strokeWidth="0.8"
            />
            <g fill="none" stroke="#9C93A8" strokeWidth="0.5">
              <path className="scene_whisk scene_lv" d="M8.4 22.6L2.8 21.4M8.6 24L3.4 25" />
              <path
                className="scene_whisk scene_lv"
                style={styleVars({ ox: '0%', delay: '0.3s' })}
                d="M27.6 22.6L33.2 21.4M27.4 24L32.6 25"
              />
            </g>
          </g>
        </g>
        <g className="scene_shut" fill="none">
          {letters.map(({ x, y, size }, i) => (
            <g key={size} className="scene_zzz" style={styleVars({ delay: `${1.1 * i}s` })}>
              <path d={`M${x} ${y}h${size}l${-size} ${size}h${size}`} stroke="#4A4460" strokeWidth="2" />
              <path d={`M${x} ${y}h${size}l${-size} ${size}h${size}`} stroke="#fff" strokeWidth="0.9" />
            </g>
          ))}
        </g>
      </g>
      <SpeechBubble x={17} y={6} width={24} text="میو!" />
    </>
  )
}

/**
 * Serves as both the painted outline and the clip of the dark patch, so the patch can run past the
 * edge and still end where the fur does. CatArt reads it only while rendering, when the module has
 * already loaded.
 */
const body =
  'M14.6 29C14 17.6 24 6.4 39.6 6.4C54.4 6.4 64 14.6 64 23.4C64 29 60 31.4 53.6 31.4H19.4C16.4 31.4 14.8 31 14.6 29Z'
/**
 * Symmetric about x = 18, from 6.8 to 29.2. Ears, eyes, patches and whiskers are mirrored about
 * the same line, so moving the head means moving them too.
 */
const head =
  'M6.8 18.4C6.8 12.4 11.4 9 18 9C24.6 9 29.2 12.4 29.2 18.4C29.2 24.4 24.4 27.4 18 27.4C11.6 27.4 6.8 24.4 6.8 18.4Z'

/**
 * Both outlines are painted before the fills, and the fur of the root comes last, so no outline
 * crosses the tail at the joint. A stroke of 5.2 over one of 6.6 leaves an edge of 0.7 on each
 * side.
 */
function Tail({ uid }: { uid: string }) {
  const root = 'M61.4 25.6C60.6 31 50.4 32.4 41 30.8'
  // Begins at x = 42, inside the root that ends at 41, so the round ends overlap and hide the
  // joint.
  const tip = 'M42 31C37.6 30.6 34.4 29.8 31.4 27.8'
  return (
    <g fill="none">
      <path d={root} stroke={outline} strokeWidth="6.6" />
      <g className="scene_catTip">
        <path d={tip} stroke={outline} strokeWidth="6.6" />
        <path d={tip} stroke={dark} strokeWidth="5.2" />
      </g>
      <path d={root} stroke={`url(#${uid}-fur)`} strokeWidth="5.2" />
    </g>
  )
}

function Paw({ x }: { x: number }) {
  return (
    <>
      <ellipse cx={x} cy="28.4" rx="4.4" ry="2.7" fill="#fff" stroke={outline} strokeWidth="0.8" />
      <path d={`M${x - 1.4} 29.4v1M${x + 1.4} 29.4v1`} stroke={outline} strokeWidth="0.7" />
    </>
  )
}

/**
 * Both ears use the left-hand drawing. For the right one the matrix turns x into 36 - x, so the
 * tip at 8 lands at 28. The mirroring has a group to itself because a CSS transform on the same
 * element would replace the attribute.
 */
function Ear({ side }: { side: 'left' | 'right' }) {
  const isLeft = side === 'left'
  return (
    <g transform={isLeft ? undefined : 'matrix(-1 0 0 1 36 0)'}>
      <g className="scene_catEar">
        <g
          className="scene_earTwitch scene_lv"
          // The right ear is the left one mirrored, and so are its turns.
          style={styleVars({ ox: '70%', delay: isLeft ? '4.6s' : '2s' })}
        >
          <path d="M8 14.6C6.8 10.6 6.8 6.6 8 3.6C8.4 2.8 9.2 2.7 9.8 3.2C12.4 5.2 14.8 7.6 16 10.4Z" fill={dark} />
          <path d="M9.4 11.6C8.8 9.4 8.8 7.6 9.2 6.2C10.8 7.4 12.2 8.8 13 10.2Z" fill="#F4A3B4" />
        </g>
      </g>
    </g>
  )
}

/**
 * The half-open eye is drawn with fixed numbers around 23.6, so a change to the right eye's centre
 * has to be repeated there.
 */
function Eyes({ uid }: { uid: string }) {
  // Each closed lid sags between two ends 5.2 apart: the centre 12.4 gives a curve from 9.8 to 15.
  const [left, right] = eyes.map(x => `M${x - 2.6} 16.6C${x - 1.4} 18.8 ${x + 1.4} 18.8 ${x + 2.6} 16.6`)
  return (
    <>
      <g className="scene_shut" fill="none" stroke="#F4F1F7" strokeWidth="1.2">
        <path d={left} />
        <path className="scene_peekShut scene_lv" d={right} />
        <g className="scene_peek scene_lv">
          <path
            d="M20.8 17.2C21.8 15.2 25.4 15.2 26.4 17.2C25.4 18.9 21.8 18.9 20.8 17.2Z"
            fill="#F2D66A"
            stroke="none"
          />
          <ellipse cx="23.6" cy="17.1" rx="0.7" ry="1.3" fill={dark} stroke="none" />
        </g>
      </g>
      <g className="scene_open">
        {eyes.map(x => (
          <g key={x}>
            <ellipse cx={x} cy="16.8" rx="3" ry="3.1" fill={`url(#${uid}-iris)`} />
            <ellipse cx={x} cy="16.9" rx="0.9" ry="2.5" fill={dark} />
            <circle cx={x + 1.1} cy="15.6" r="0.8" fill="#fff" />
          </g>
        ))}
      </g>
    </>
  )
}
