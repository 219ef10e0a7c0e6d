import { type AvatarConfig, avatarPaletteColors } from '../../data/avatar'
import { shadeHex } from '../artColors'
import { styleVars } from '../styleVars'

export function FloorLamp({ avatar, uid }: { avatar: AvatarConfig; uid: string }) {
  if (!avatar.lamp) return null
  const shade = avatarPaletteColors[avatar.potColor]!
  return (
    <g strokeLinecap="round">
      <path
        className="scene_twinkle"
        style={styleVars({ d: '5s', lo: 0.06, hi: 0.13 })}
        d="M10 45H32L48 122H-6Z"
        fill="#FFF3C4"
      />
      <circle
        className="scene_pulse"
        style={styleVars({ d: '5.5s', lo: 0.55, hi: 0.95, s: 1.05 })}
        cx="21"
        cy="47"
        r="24"
        fill={`url(#${uid}-lamp)`}
      />
      <ellipse cx="21" cy="122.6" rx="11" ry="2.6" fillOpacity="0.25" />
      <path d="M21 121V45" stroke="#C3C9D9" strokeWidth="2.4" />
      <path d="M13 121.4H29" stroke="#8F97AE" strokeWidth="2.8" />
      <path d="M13.2 29.6H28.8L33.4 45H8.6Z" fill={shade} />
      <path d="M14 30.2H28" stroke="#fff" strokeWidth="1" strokeOpacity="0.3" />
      <ellipse cx="21" cy="45" rx="12.4" ry="2" fill={shadeHex(shade, 0.25)} />
      <ellipse cx="21" cy="45.6" rx="5" ry="1.4" fill="#FFF7D6" />
    </g>
  )
}
