import { type AvatarConfig, avatarPaletteColors } from '../../data/avatar'
import type { RoomPalette } from '../roomPalette'

const plank = '#8A6446'

/** A bookcase in the window's place, in a box of 90 by 84. */
export function LibraryShelfView({ avatar, theme }: { avatar: AvatarConfig; theme: RoomPalette }) {
  return (
    <>
      <rect width="90" height="84" rx="6" fill={theme.frame} />
      <rect x="4" y="4" width="82" height="76" rx="3" fill="#33251E" />
      <BookRow y={26} color={avatar.bookColor} />
      <BookRow y={52} color={avatar.bookColor + 3} />
      <BookRow
        y={79}
        color={avatar.bookColor + 5}
        empty={[
          [6, 38],
          [60, 86],
        ]}
      />
    </>
  )
}

type BookRowProps = { y: number; color: number; empty?: readonly (readonly [from: number, to: number])[] }

/** Books side by side on a plank; those in an empty stretch are left out. */
function BookRow({ y, color, empty = [] }: BookRowProps) {
  const books: { x: number; width: number; height: number; fill: string }[] = []
  for (let x = 6, k = 0; x < 82; k++) {
    const width = 4 + ((7 * k) % 4)
    const fill = avatarPaletteColors[(color + k) % 8]!
    books.push({ x, width, height: 13 + ((5 * k) % 8), fill })
    x += width + 0.8
  }
  return (
    <>
      {books
        .filter(book => !empty.some(([from, to]) => book.x + book.width > from && book.x < to))
        .map(({ x, width, height, fill }) => (
          <g key={x}>
            <rect x={x} y={y - height} width={width} height={height} rx="0.8" fill={fill} fillOpacity="0.92" />
            <path d={`M${x} ${y - height + 3}h${width}`} stroke="#fff" strokeWidth="0.6" strokeOpacity="0.4" />
          </g>
        ))}
      <rect x="2" y={y} width="86" height="3" fill={plank} />
    </>
  )
}
