import { type AvatarConfig, avatarDeskColors } from '../../data/avatar'
import { shadeHex } from '../artColors'

export function StudyDesk({ avatar }: { avatar: AvatarConfig }) {
  const [top, side] = avatarDeskColors[avatar.desk]
  return (
    <>
      <ellipse cx="110" cy="197" rx="96" ry="3.4" fillOpacity="0.2" />
      <g fill={shadeHex(side, 0.1)}>
        <rect x="18" y="156" width="7" height="41" rx="2" />
        <rect x="195" y="156" width="7" height="41" rx="2" />
      </g>
      <path d="M16 140.6H204L209.6 149.2H10.4Z" fill={top} />
      <path d="M16.4 141.4H203.6" stroke="#fff" strokeWidth="0.8" strokeOpacity="0.22" />
      <rect x="10.4" y="149.2" width="199.2" height="7.6" rx="1.6" fill={side} />
      <path d="M12 150.2H208" stroke="#fff" strokeWidth="0.8" strokeOpacity="0.12" />
    </>
  )
}
