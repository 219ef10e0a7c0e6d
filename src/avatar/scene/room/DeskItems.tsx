import { type AvatarConfig, avatarPaletteColors } from '../../data/avatar'
import { DeskMug } from './DeskMug'

const books = { open: OpenBook, stack: BookStack, notebook: Notebook }

/** What lies on the desk before the student. */
export function DeskItems({ avatar }: { avatar: AvatarConfig }) {
  const Book = books[avatar.book]
  return (
    <>
      <Book color={avatar.bookColor} />
      {avatar.mug && <DeskMug color={avatarPaletteColors[avatar.mugColor]!} />}
    </>
  )
}

function OpenBook({ color }: { color: number }) {
  return (
    <g strokeLinecap="round">
      <path
        d="M79.6 127.6C88 126.6 98 127.4 104.5 130.4C111 127.4 121 126.6 129.4 127.6L136 151.4C125 149.6 112.6 150.4 104.5 153C96.4 150.4 84 149.6 73 151.4Z"
        fill={avatarPaletteColors[color]}
      />
      <path
        d="M81.4 127.4C89 126.4 98.4 127.4 104.5 130.4C110.6 127.4 120 126.4 127.6 127.4L133.4 148.8C123 147.4 112 148.4 104.5 151.2C97 148.4 86 147.4 75.6 148.8Z"
        fill="#FFF9ED"
      />
      <path d="M104.5 130.4V151.2" stroke="#C9BFB4" strokeWidth="1" />
      <path
        d="M85 131.6C90 131.2 95.6 131.8 100 133.2M84 135.6C89.4 135.2 95.2 135.8 100 137.2M82.9 139.6C88.6 139.2 95 139.8 100 141.2M109 133.2C113.4 131.8 119 131.2 124 131.6M109 137.2C113.8 135.8 119.6 135.2 125 135.6M109 141.2C114 139.8 117 139.6 120 139.5"
        fill="none"
        stroke="#B4A9A0"
        strokeWidth="0.9"
      />
    </g>
  )
}

function BookStack({ color }: { color: number }) {
  return (
    <>
      <ClosedBook x={78} y={137} width={56} color={color} />
      <ClosedBook x={84} y={127} width={44} color={color + 2} />
    </>
  )
}

function ClosedBook({ x, y, width, color }: { x: number; y: number; width: number; color: number }) {
  return (
    <>
      <rect x={x} y={y} width={width} height="9" rx="1.8" fill={avatarPaletteColors[color % 8]} />
      <rect x={x + 6} y={y + 2} width={width - 6} height="5" rx="0.6" fill="#FFF6E5" />
      <path d={`M${x + 8} ${y + 4.5}h${width - 10}`} stroke="#C9BFB4" strokeWidth="0.6" strokeOpacity="0.7" />
    </>
  )
}

function Notebook({ color }: { color: number }) {
  return (
    <g strokeLinecap="round">
      <path
        d="M84 129H124.4C125.4 129 126 129.4 126.2 130.2L130 144.4C130.2 145.4 129.6 146 128.6 146H80.4C79.4 146 78.8 145.4 79 144.4L82.4 130.2C82.6 129.4 83 129 84 129Z"
        fill={avatarPaletteColors[color]}
      />
      <path d="M88 133.4H120.8M87 137.4H121.8M86 141.4H114" stroke="#fff" strokeWidth="1.1" strokeOpacity="0.6" />
    </g>
  )
}
