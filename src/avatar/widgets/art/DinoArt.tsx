/*
 * Draws a dinosaur in flat colours, with no gradients or clips and so no ids that copies on one
 * page could share. DinoArt paints the tail, spikes and legs first, then the body, and puts Arm
 * and Head on top. The groups around them are nested so that the hop carries the bob, and the bob
 * carries the whole figure, while the shadow stays outside and keeps to the ground.
 */
import { SpeechBubble } from '../../scene/SpeechBubble'
import { styleVars } from '../../scene/styleVars'

/**
 * Body and head share this colour, so no seam shows where the head overlaps the body.
 */
const skin = '#6FD3A5'
/**
 * The darker tone sets the tail, legs and arms apart from the body without an outline.
 */
const shade = '#54BA8B'
const spike = '#FFB35E'

/** A small dinosaur that cannot keep still. A tap makes it jump and roar. */
export function DinoArt() {
  // The fixed scale sits in a group of its own, because a CSS transform on the same element would
  // replace it. The shift of 5.8 keeps the feet on the ground after shrinking: their lower edge at
  // 48.4 becomes 0.88 * 48.4 + 5.8, about 48.4 again.
  return (
    <>
      <ellipse cx="23" cy="48.2" rx="14" ry="1.8" fillOpacity="0.22" />
      <g className="scene_dinoHop" strokeLinecap="round" strokeLinejoin="round">
        <g className="scene_bob" style={styleVars({ d: '1.7s', dy: '-1.2px' })}>
          {/* Small enough to jump without covering what it says. */}
          <g transform="translate(1 5.8) scale(0.88)">
            <g className="scene_dinoTail">
              <path
                d="M19.6 44.4C11 46.8 4.4 42.6 2.2 34.6C1.9 33.4 3.2 32.8 4 33.8C7.4 37.8 12 37 17 33Z"
                fill={shade}
              />
              <path d="M5.4 35L5.2 31L8.6 35.6ZM10.2 36L10.8 31.8L13.8 34.8Z" fill={spike} />
            </g>
            <path
              d="M14.6 8.6L9.8 6.8L12.6 12.6ZM12.8 15L7.8 14.8L12.2 19.8ZM15 23.8L9.8 25L14.4 29.4ZM20.4 4.4L18.6 -0.4L25 2.8Z"
              fill={spike}
              stroke={spike}
              strokeWidth="1"
            />
            <path d="M17 40H23.4V46.6C23.4 47.8 22.6 48.4 21.6 48.4H15.8C14.4 48.4 13.8 47 14.8 46Z" fill={shade} />
            <path d="M28 40H34.4L36.6 46C37.6 47 37 48.4 35.6 48.4H29.8C28.8 48.4 28 47.8 28 46.6Z" fill={shade} />
            <path
              d="M25.4 20C33.4 20 38 27 38 34.6C38 42 33 45.8 25.6 45.8C18.2 45.8 13.4 42 13.4 34.6C13.4 27 17.4 20 25.4 20Z"
              fill={skin}
            />
            <path
              d="M27 24.4C32.4 24.4 34.8 29.6 34.8 35C34.8 40.6 31.6 43.4 27 43.4C22.4 43.4 19.4 40.6 19.4 35C19.4 29.6 21.6 24.4 27 24.4Z"
              fill="#DDF7E8"
            />
            <path
              d="M20.4 32.4C24 33.6 30.2 33.6 33.9 32.4M20 36.6C24 38 30.4 38 34.4 36.6M21.6 40.6C25 41.6 29.6 41.6 32.8 40.6"
              fill="none"
              stroke="#A9E2C5"
              strokeWidth="0.9"
            />
            <Arm at="translate(16.6 28.4)" delay="-0.3s" />
            <Arm at="matrix(-1 0 0 1 36.2 28.4)" delay="0s" />
            <Head />
          </g>
        </g>
      </g>
      <SpeechBubble x={36} y={3} width={30} text="رااار!" />
    </>
  )
}

/** Reaches from the shoulder to the left. */
function Arm({ at, delay }: { at: string; delay: string }) {
  // The shoulder is near the origin, so the outer group alone decides where the arm goes and which
  // way it points. The second arm's matrix turns x into 36.2 - x, which sends the end at -5.4 to
  // 41.6, while the first arm ends at 11.2.
  return (
    <g transform={at}>
      <g className="scene_dinoArm" style={styleVars({ delay })}>
        <path d="M0.6 0.6C-2.4 0.8 -4.4 2.6 -5.4 5" fill="none" stroke={shade} strokeWidth="4.4" />
        <path d="M-6.8 6.2L-7.4 7.4M-5.2 6.8L-5.2 8.2" stroke="#DDF7E8" strokeWidth="1" />
      </g>
    </g>
  )
}

/**
 * Painted after the body and arms, so it covers what it overlaps. The tongue and tooth must follow
 * the mouth, whose dark fill would hide them otherwise.
 */
function Head() {
  // The eyes lie 6.2 to each side of x = 27 and share one blinking group, so they close together.
  // Their highlights are shifted the same way in both, not mirrored, so the light seems to come
  // from one side.
  return (
    <>
      <path
        d="M27 1.8C36 1.8 41.2 7 41.2 14C41.2 21.6 35.6 26.2 27 26.2C18.4 26.2 12.8 21.6 12.8 14C12.8 7 18 1.8 27 1.8Z"
        fill={skin}
      />
      <path d="M17.6 8.4C19.4 5.4 22.4 4 26 3.9" fill="none" stroke="#fff" strokeWidth="1.3" strokeOpacity="0.4" />
      <path
        d="M18.6 16.6C23 18.2 31 18.2 35.4 16.6C35.8 21.4 32.2 24.2 27 24.2C21.8 24.2 18.2 21.4 18.6 16.6Z"
        fill="#7E3B46"
      />
      <path
        d="M21.8 22.6C23 20.4 31 20.4 32.2 22.6C30.8 23.7 29 24.2 27 24.2C25 24.2 23.2 23.7 21.8 22.6Z"
        fill="#FF8FA0"
      />
      <path d="M22 17.5L25 18L23.6 20.4Z" fill="#fff" stroke="#fff" strokeWidth="0.4" />
      <g className="scene_blink scene_lv" style={styleVars({ d: '4.4s' })}>
        {[20.8, 33.2].map(x => (
          <g key={x}>
            <ellipse cx={x} cy="11" rx="3.1" ry="3.6" fill="#2A2027" />
            <circle cx={x + 1.1} cy="9.6" r="1.15" fill="#fff" />
            <circle cx={x - 1} cy="12.6" r="0.55" fill="#fff" fillOpacity="0.8" />
          </g>
        ))}
      </g>
      <path d="M25.4 13.4v0.2M28.6 13.4v0.2" stroke="#3E9A70" strokeWidth="1.1" />
      <g fill="#FF9E8A" opacity="0.55">
        <ellipse cx="16.2" cy="15.6" rx="2" ry="1.2" />
        <ellipse cx="37.8" cy="15.6" rx="2" ry="1.2" />
      </g>
    </>
  )
}
