/*
 * Draws a hamster running in a wheel, in flat colours that need no ids. The stand and the wheel
 * come first, then the speed lines, the animal and the drop of sweat. Only the rim, the dashed
 * ring and the spokes are in the turning group, and the hub is painted over them. The animal is a
 * separate group, so it stays upright while the wheel turns behind it.
 */
import { SpeechBubble } from '../../scene/SpeechBubble'
import { styleVars } from '../../scene/styleVars'

/**
 * The near ear has this colour too and merges with the body, while the far ear is darker and
 * partly hidden behind it.
 */
const fur = '#F2B872'
const pink = '#F39AA6'

/** A hamster that runs in its wheel. A tap makes it run as fast as it can. */
export function HamsterArt() {
  // The rings and spokes share the centre 24, 21.4, and the wheel would wobble if one of them were
  // moved alone. The hamster is scaled first and then shifted: the lower edge of its feet at 40.1
  // becomes 0.84 * 40.1 + 6.4, about 40.1, which rests on the rim. The feet are outside the
  // bobbing group, so they keep to the rim while the body moves. The sweat and the bubble are
  // outside the scaled group and use the wheel's coordinates.
  return (
    <>
      <ellipse cx="24" cy="48.8" rx="19" ry="1.7" fillOpacity="0.22" />
      <g fill="none" strokeLinecap="round">
        <path d="M24 21.4L11 47M24 21.4L37 47" stroke="#8795B3" strokeWidth="2.6" />
        <path d="M8 47.4H40" stroke="#6B7896" strokeWidth="3" />
        <circle cx="24" cy="21.4" r="19.4" fill="#DCE5F7" fillOpacity="0.3" />
        <g className="scene_wheel scene_spin" style={styleVars({ d: '1.5s' })} stroke="#B3C1DD">
          <circle cx="24" cy="21.4" r="19.6" strokeWidth="2.8" />
          <circle cx="24" cy="21.4" r="16.6" strokeWidth="1.3" strokeDasharray="2 3.2" />
          <path d="M24 3.4V39.4M6 21.4H42" strokeWidth="1.3" />
        </g>
        <circle cx="24" cy="21.4" r="2.6" fill="#8795B3" />
      </g>
      <path
        className="scene_twinkle"
        style={styleVars({ d: '0.5s', lo: 0.1, hi: 0.7 })}
        d="M1.6 33.4H7.4M0 37.2H8.6M3.6 41H10"
        stroke="#B3C1DD"
        strokeWidth="1.2"
        strokeLinecap="round"
      />
      <g strokeLinecap="round" strokeLinejoin="round" transform="translate(4.4 6.4) scale(0.84)">
        <g fill={pink}>
          <ellipse className="scene_runA" cx="18.4" cy="38.6" rx="2.8" ry="1.5" />
          <ellipse className="scene_runB" cx="29" cy="38.6" rx="2.8" ry="1.5" />
        </g>
        <g className="scene_bob" style={styleVars({ d: '0.32s', dy: '-1.3px' })}>
          <circle cx="11.6" cy="33" r="1.7" fill={pink} />
          <circle cx="25.6" cy="22.6" r="2.7" fill="#D9984F" />
          <path
            d="M11.4 31.4C11.4 25.6 17.6 22.4 24.4 22C32 21.4 38.2 25 38.4 30.2C38.6 35.4 33 38.4 25 38.4C16.6 38.4 11.4 36.6 11.4 31.4Z"
            fill={fur}
          />
          <path
            d="M17.4 36.6C20.8 33.6 26.4 34.4 29.2 32.2C32 30 35.6 30.4 38.3 31.4C37.6 35.8 32.4 38.4 25 38.4C22 38.4 19.4 37.8 17.4 36.6Z"
            fill="#FFF1DC"
          />
          <path
            d="M15.4 28C16.8 25.6 19.4 24.4 22.2 24"
            fill="none"
            stroke="#fff"
            strokeWidth="1.2"
            strokeOpacity="0.4"
          />
          <circle cx="29.4" cy="22.8" r="3.1" fill={fur} />
          <circle cx="29.5" cy="23" r="1.7" fill={pink} />
          <ellipse cx="33" cy="28" rx="1.75" ry="2" fill="#2A2027" />
          <circle cx="33.6" cy="27.2" r="0.65" fill="#fff" />
          <circle cx="38.2" cy="29.8" r="1.05" fill={pink} />
          <ellipse cx="31.6" cy="32" rx="1.9" ry="1.1" fill="#F58F7C" fillOpacity="0.45" />
          <path d="M35.8 32.2C35 33 34.2 33 33.6 32.6" fill="none" stroke="#8A5A44" strokeWidth="0.8" />
          <path d="M36.4 31L40.4 30.2M36.4 31.9L40.2 32.6" stroke="#C89458" strokeWidth="0.45" />
          <path d="M25.4 35.6C26.6 36.6 28.2 36.6 29.2 35.8" fill="none" stroke="#E3C49A" strokeWidth="0.9" />
        </g>
      </g>
      <path
        className="scene_sweat"
        d="M38.6 24.6C39.8 26.2 40.3 27 40.3 27.9C40.3 28.9 39.5 29.6 38.6 29.6C37.7 29.6 36.9 28.9 36.9 27.9C36.9 27 37.4 26.2 38.6 24.6Z"
        fill="#8FD3FF"
      />
      <SpeechBubble x={32} y={27} width={30} text="هن‌هن!" />
    </>
  )
}
