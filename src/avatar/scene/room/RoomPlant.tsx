import type { ComponentType } from 'react'
import { type AvatarConfig, avatarPaletteColors } from '../../data/avatar'
import { shadeHex } from '../artColors'
import { styleVars } from '../styleVars'

const crowns: Record<Exclude<AvatarConfig['plant'], 'none'>, ComponentType<{ color: string }>> = {
  monstera: Monstera,
  cactus: Cactus,
  flowers: Flowers,
}

/** A potted plant, at its place in the room. */
export function RoomPlant({ avatar }: { avatar: AvatarConfig }) {
  if (avatar.plant === 'none') return null
  const Crown = crowns[avatar.plant]
  const pot = avatarPaletteColors[avatar.potColor]!
  return (
    <g strokeLinecap="round" strokeLinejoin="round">
      <ellipse cx="112" cy="122.4" rx="15" ry="2.4" fillOpacity="0.22" />
      <g className="scene_sway" style={styleVars({ a: '2.2deg', d: '6.5s' })}>
        <Crown color={avatarPaletteColors[avatar.bookColor]!} />
      </g>
      <path
        d="M99 104H125L121.6 120C121.3 121.4 120.6 122 119.4 122H104.6C103.4 122 102.7 121.4 102.4 120Z"
        fill={pot}
      />
      <path d="M112 104H125L121.6 120C121.3 121.4 120.6 122 119.4 122H112Z" fill={shadeHex(pot, 0.14)} />
      <rect x="97" y="101" width="30" height="4.8" rx="1.8" fill={shadeHex(pot, 0.08)} />
      <path d="M102.6 108.6L104.4 117" stroke="#fff" strokeWidth="1.4" strokeOpacity="0.4" />
    </g>
  )
}

/** Half a leaf from its stem to its tip, with two cuts that run in from the edge. */
const halfLeaf =
  'M0 0C4-0.4 8.4-1.6 9.8-4.6L4.8-5.6L10.9-7.4C11.6-9.2 11.4-11.2 10.6-12.8L4.6-10.8L8.8-15.2C6.4-17.8 2.6-18.2 0-16.2Z'

const monsteraLeaves = [
  { at: 'translate(105.6 90) rotate(-50) scale(0.78)', color: '#5DB385' },
  { at: 'translate(118.4 89) rotate(50) scale(0.78)', color: '#6CC592' },
  { at: 'translate(108 78) rotate(-26) scale(0.86)', color: '#4FA878' },
  { at: 'translate(116 77) rotate(28) scale(0.86)', color: '#5DB385' },
]

function Monstera() {
  return (
    <>
      <path
        d="M112 104C111 98 109 93 105.6 90M112 104C113 98 115 92 118.4 89M112 104C111.6 94 110 84 108 78M112 104C112.4 94 114 84 116 77M112 104V66"
        fill="none"
        stroke="#4E8C68"
        strokeWidth="1.6"
      />
      <path d="M112 74C107.6 70 108.4 62.6 112 58.6C115.6 62.6 116.4 70 112 74Z" fill="#7ED3A2" />
      {monsteraLeaves.map(({ at, color }) => (
        <g key={at} transform={at}>
          <path d={halfLeaf} fill={color} stroke={color} />
          <path d={halfLeaf} fill={color} stroke={color} transform="scale(-1 1)" />
          <path d="M0 0V-13" stroke={shadeHex(color, 0.22)} />
        </g>
      ))}
    </>
  )
}

function Cactus() {
  return (
    <>
      <path
        d="M106 90H102C99 90 98 88 98 85.4V80M118 84H121C124.6 84 126 82 126 79V74"
        fill="none"
        stroke="#79C293"
        strokeWidth="5.4"
      />
      <rect x="106" y="62" width="12" height="44" rx="6" fill="#6FB98A" />
      <path d="M110 67V102M114 67V102" stroke="#5AA274" strokeWidth="0.9" />
      <path
        d="M107.6 72l-1.6-1M116.4 76l1.8-1M107.6 84l-1.8-.8M116.4 92l1.8-.8M98 79l-1.4-1.4M126 75l1.4-1.4"
        stroke="#E7F6D8"
        strokeWidth="0.9"
      />
      <g className="scene_pulse scene_lv" style={styleVars({ d: '3.4s', lo: 1, hi: 1, s: 1.12 })}>
        <circle cx="112" cy="61.6" r="3.4" fill="#FF8FB1" />
        <circle cx="112" cy="61.6" r="1.3" fill="#FFE08A" />
      </g>
    </>
  )
}

const blossoms = [
  { x: 102, y: 76, d: '4.4s' },
  { x: 124, y: 76, d: '5.1s' },
  { x: 112, y: 70, d: '4.8s' },
]

function Flowers({ color }: { color: string }) {
  return (
    <>
      <path
        d="M112 104C110 94 105 86 102 78M112 104C114 94 120 86 124 78M112 104V72"
        fill="none"
        stroke="#5C9E6E"
        strokeWidth="1.8"
      />
      <path
        d="M110.4 98C104 98 100.6 94.6 100 90C105.4 89.6 109.6 92.4 110.4 98ZM113.6 98C120 98 123.4 94.6 124 90C118.6 89.6 114.4 92.4 113.6 98Z"
        fill="#6CC592"
      />
      {blossoms.map(({ x, y, d }, k) => (
        <g key={x} className="scene_sway" style={styleVars({ a: '5deg', d, delay: `${-0.7 * k}s` })}>
          <circle cx={x} cy={y} r="5.6" fill={color} />
          <circle
            cx={x}
            cy={y}
            r="3.9"
            fill="none"
            stroke="#fff"
            strokeWidth="1.4"
            strokeDasharray="1.6 2"
            strokeOpacity="0.3"
          />
          <circle cx={x} cy={y} r="2.1" fill="#FFE6A4" />
        </g>
      ))}
    </>
  )
}
