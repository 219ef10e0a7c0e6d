import { type AvatarConfig, avatarDeskColors, avatarPaletteColors } from '../../data/avatar'
import { Steam } from './Steam'

const books = [
  { x: 272, y: 36, width: 6, height: 22, color: 0, band: true },
  { x: 278.6, y: 39, width: 5, height: 19, color: 2 },
  { x: 284.2, y: 34, width: 7, height: 24, color: 5, band: true },
  { x: 292, y: 37.4, width: 5.4, height: 20.6, color: 3, leaning: true },
]

/** With `board` the plank is there for something else to stand on. */
export function WallShelf({ avatar, board = false }: { avatar: AvatarConfig; board?: boolean }) {
  if (!avatar.shelf && !avatar.mug && !board) return null
  const [top, side] = avatarDeskColors[avatar.desk]
  return (
    <>
      <rect x="251" y="60" width="88" height="3" fillOpacity="0.16" />
      {avatar.shelf &&
        books.map(({ x, y, width, height, color, band, leaning }) => (
          <g key={x} transform={leaning ? 'rotate(15 294.7 58)' : undefined}>
            <rect
              x={x}
              y={y}
              width={width}
              height={height}
              rx="1"
              fill={avatarPaletteColors[(avatar.bookColor + color) % 8]}
            />
            {band && (
              <path
                d={`M${x} ${y + 4}h${width}m0 2.4h${-width}`}
                stroke="#fff"
                strokeWidth="0.9"
                strokeOpacity="0.45"
              />
            )}
          </g>
        ))}
      {avatar.mug && <ShelfMug color={avatarPaletteColors[avatar.mugColor]!} />}
      <path d="M258 61.6H266L262 67.6ZM322 61.6H330L326 67.6Z" fill={side} />
      <rect x="250" y="58" width="88" height="3.6" rx="1.4" fill={top} />
      <rect x="250" y="60.6" width="88" height="1.4" rx="0.7" fill={side} fillOpacity="0.8" />
    </>
  )
}

function ShelfMug({ color }: { color: string }) {
  return (
    <>
      <Steam x={257} y={45} step={2.6} width={1.3} rise="-11px" />
      <path d="M264.6 49.4C269 48.8 269 55.4 264.4 55" fill="none" stroke={color} strokeWidth="2" />
      <rect x="254" y="46.6" width="11" height="11.4" rx="3" fill={color} />
      <ellipse cx="259.5" cy="47.2" rx="4.1" ry="1.3" fill="#6B4A3A" />
      <path d="M256.2 50.6V54.6" stroke="#fff" strokeWidth="1.1" strokeLinecap="round" strokeOpacity="0.35" />
    </>
  )
}
