/*
 * Draws brows, eyes, cheeks, nose and mouth on top of the face and the front hair. Gender picks
 * the brows, lashes, cheek strength and the colour of the closed mouth, while away picks the eye
 * position and an open mouth.
 */
import type { AvatarGender } from '../../data/avatar'
import { shadeHex } from '../artColors'
import { styleVars } from '../styleVars'
import type { FigurePaints } from './figurePaints'

type FaceFeaturesProps = { paints: FigurePaints; gender: AvatarGender; away: boolean }

/**
 * Lashes and eye glints are placed relative to eyes.y, so they follow when the gaze changes: the
 * inner lash end sits at 76.2 at the desk and at 75.7 while away. The blink class wraps lashes and
 * eyes but leaves the brows still.
 */
export function FaceFeatures({ paints, gender, away }: FaceFeaturesProps) {
  const girl = gender === 'girl'
  // At the desk the eyes look down at the page.
  const eyes = away ? { y: 77.4, ry: 2.7 } : { y: 77.9, ry: 2.4 }
  // The brows darken a colour that is already shaded: a hair channel of 200 is 156 in hairShade
  // and 117 here.
  return (
    <g fill="none" strokeLinecap="round" strokeLinejoin="round">
      <path
        d={
          girl
            ? 'M83.6 70.6C85.6 69 88.4 68.8 90.6 69.8M101.4 69.8C103.6 68.8 106.4 69 108.4 70.6'
            : 'M83.8 70.6C85.6 69 88.2 68.6 90.6 69.4M101.4 69.4C103.8 68.6 106.4 69 108.2 70.6'
        }
        stroke={shadeHex(paints.hairShade, 0.25)}
        strokeWidth={girl ? 1.4 : 1.9}
      />
      <g className="scene_blink scene_lv" style={styleVars({ d: '5s' })}>
        {girl && (
          <path
            d={`M86 ${eyes.y - 1.7}Q84.5 ${eyes.y - 1.9} 83.5 ${eyes.y - 3.1}M106 ${eyes.y - 1.7}Q107.5 ${eyes.y - 1.9} 108.5 ${eyes.y - 3.1}`}
            stroke="#2A2027"
            strokeWidth="1.1"
          />
        )}
        {[87.4, 104.6].map(x => (
          <g key={x}>
            <ellipse cx={x} cy={eyes.y} rx="2.3" ry={eyes.ry} fill="#2A2027" />
            <circle cx={x + 0.8} cy={eyes.y - 0.9} r="0.75" fill="#fff" />
          </g>
        ))}
      </g>
      <g fill="#EF8A7C" opacity={girl ? 0.28 : 0.16}>
        <ellipse cx="82.2" cy="85" rx="3.2" ry="1.8" />
        <ellipse cx="109.8" cy="85" rx="3.2" ry="1.8" />
      </g>
      <path d="M95 83.2C95.6 84.2 96.8 84.2 97.4 83.4" stroke={paints.skinDeep} strokeWidth="1.2" strokeOpacity="0.7" />
      {away ? (
        <path
          d="M91.6 88.2C94.4 89 97.6 89 100.4 88.2C100 91.6 98.2 93.2 96 93.2C93.8 93.2 92 91.6 91.6 88.2Z"
          fill="#7E433C"
        />
      ) : (
        <path d="M91.6 88.2C93.8 91.2 98.2 91.2 100.4 88.2" stroke={girl ? '#B65F5A' : '#8A4E47'} strokeWidth="1.4" />
      )}
    </g>
  )
}
