import { type AvatarConfig, avatarPaletteColors } from '../../data/avatar'
import { shadeHex } from '../artColors'
import { styleVars } from '../styleVars'

export function DeskLamp({ avatar, uid }: { avatar: AvatarConfig; uid: string }) {
  if (!avatar.lamp) return null
  const shade = avatarPaletteColors[avatar.potColor]!
  return (
    <g strokeLinecap="round" strokeLinejoin="round">
      <path
        className="scene_twinkle"
        style={styleVars({ d: '5.5s', lo: 0.05, hi: 0.1 })}
        d="M41.6 104.6L55.2 104L80 142H34Z"
        fill="#FFF3C4"
      />
      <circle
        className="scene_pulse"
        style={styleVars({ d: '5.5s', lo: 0.55, hi: 0.95, s: 1.05 })}
        cx="51"
        cy="107"
        r="21"
        fill={`url(#${uid}-lamp)`}
      />
      <path d="M25 142.6C25 138.8 29.4 137 37 137C44.6 137 49 138.8 49 142.6Z" fill={shadeHex(shade, 0.3)} />
      <path d="M37 138L31 112.4L45.8 99.6" fill="none" stroke="#C3C9D9" strokeWidth="2.6" />
      <circle cx="31" cy="112.4" r="2.2" fill="#AEB5C8" />
      <circle cx="48.6" cy="106" r="2" fill="#FFF7D6" />
      <path
        d="M42.4 94.8L50.4 92.6C51.6 92.4 52.4 93 52.8 94L57.4 102.6L40.6 107.2L40.8 96.8C40.8 95.8 41.4 95.2 42.4 94.8Z"
        fill={shade}
      />
      <path d="M40.6 107.2L57.4 102.6" stroke={shadeHex(shade, 0.25)} strokeWidth="2.2" />
    </g>
  )
}
