/*
 * Draws the owl in two separate groups, a breathing body and a head, so that the head can turn
 * while the body stays as it is. The eyes blink in a group nested inside the head and therefore
 * turn with it. The speech bubble stands outside both groups and is painted last, so it neither
 * turns nor gets covered. There are no gradients here, hence no id prefix.
 */
import { SpeechBubble } from '../../scene/SpeechBubble'
import { styleVars } from '../../scene/styleVars'

/**
 * Shared by the body and the head, which overlap between y 10 and 18.2. The head is painted later
 * and hides the top of the body.
 */
const feathers = '#8A6A52'
/**
 * Also colours the ear tufts and the patch on the forehead.
 */
const wing = '#6E523F'

/** An owl that keeps watch at the window. A tap makes it turn its head all the way round. */
export function OwlArt() {
  // The figure is mirrored about x 13: the eyes lie at 13 ± 4.3, and the wings get opposite
  // angles, 28deg and -28deg, so that they move as a pair. The glint in each eye is the exception,
  // at x + 0.8 on both sides, as if lit from one direction.
  return (
    <>
      <ellipse cx="13" cy="29.4" rx="8" ry="1" fillOpacity="0.22" />
      <g strokeLinecap="round" strokeLinejoin="round">
        <g className="scene_breathe" style={styleVars({ d: '4.2s', sy: 1.03 })}>
          <path d="M8.4 28.2V29.4M10.4 28.4V29.6M15.6 28.4V29.6M17.6 28.2V29.4" stroke="#F29A38" strokeWidth="1.5" />
          <path
            d="M13 10C20 10 22.4 15.4 22.4 20.4C22.4 25.6 18.8 28.8 13 28.8C7.2 28.8 3.6 25.6 3.6 20.4C3.6 15.4 6 10 13 10Z"
            fill={feathers}
          />
          <ellipse cx="13" cy="22" rx="6" ry="6" fill="#EAD6B8" />
          <path
            d="M9.4 20.4Q10.6 21.8 11.8 20.4M14.2 20.4Q15.4 21.8 16.6 20.4M11.8 23Q13 24.4 14.2 23M9.6 25Q10.7 26.2 11.8 25M14.2 25Q15.3 26.2 16.4 25"
            fill="none"
            stroke="#BF9E78"
            strokeWidth="0.8"
          />
          <path
            className="scene_owlWing"
            style={styleVars({ wing: '28deg' })}
            d="M5 14.6C1.8 17.2 1.2 22.4 3.4 26.6C6 25.4 7.6 21.8 7.2 17.6Z"
            fill={wing}
          />
          <path
            className="scene_owlWing"
            style={styleVars({ wing: '-28deg' })}
            d="M21 14.6C24.2 17.2 24.8 22.4 22.6 26.6C20 25.4 18.4 21.8 18.8 17.6Z"
            fill={wing}
          />
        </g>
        <g className="scene_owlHead scene_lv">
          <path
            d="M3.4 9.4L2.8 2.2C2.8 1.5 3.5 1.2 4 1.6L9.6 5ZM22.6 9.4L23.2 2.2C23.2 1.5 22.5 1.2 22 1.6L16.4 5Z"
            fill={wing}
          />
          <path
            d="M13 3.4C19.4 3.4 23.4 6.4 23.4 11C23.4 15.8 19.2 18.2 13 18.2C6.8 18.2 2.6 15.8 2.6 11C2.6 6.4 6.6 3.4 13 3.4Z"
            fill={feathers}
          />
          <path d="M13 4.2L10.4 7.2L13 9.8L15.6 7.2Z" fill={wing} />
          <circle cx="8.3" cy="11" r="4.9" fill="#F6E8D2" />
          <circle cx="17.7" cy="11" r="4.9" fill="#F6E8D2" />
          <g className="scene_blink scene_lv" style={styleVars({ d: '5.2s', delay: '1.3s' })}>
            {[8.7, 17.3].map(x => (
              <g key={x}>
                <circle cx={x} cy="11" r="3.2" fill="#FFB547" />
                <circle cx={x} cy="11" r="1.9" fill="#2A2027" />
                <circle cx={x + 0.8} cy="10.2" r="0.7" fill="#fff" />
              </g>
            ))}
          </g>
          <path d="M11.6 12.8H14.4L13 16.4Z" fill="#F29A38" stroke="#F29A38" strokeWidth="0.8" />
        </g>
      </g>
      <SpeechBubble x={13} y={2} width={24} text="هوهو" />
    </>
  )
}
