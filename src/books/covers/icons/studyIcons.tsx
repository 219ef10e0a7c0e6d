import type { ReactNode } from 'react'
import { iconArt } from '@/ui/icons/iconArt'
import { box, circle } from '@/ui/icons/outlines'

// The books' own line icons on a 24 grid. What the app's icons show just so is taken from them.

const closedBook = 'M19 3H7.5A2.5 2.5 0 0 0 5 5.5v13A2.5 2.5 0 0 0 7.5 21H19ZM19 16H7.5A2.5 2.5 0 0 0 5 18.5'
const filled = (outline: string) => <path d={outline} fill="currentColor" />

export const studyIcons = {
  home: iconArt.home,
  book: closedBook,
  timer: iconArt.timer,
  user: iconArt.user,
  play: iconArt.play,
  pause: filled(`${box(6.5, 5, 3, 14, 1)}${box(14.5, 5, 3, 14, 1)}`),
  refresh: 'M20.5 10.5A8.7 8.7 0 0 0 5 7M4.5 3v4.5H9M3.5 13.5A8.7 8.7 0 0 0 19 17M19.5 21v-4.5H15',
  plus: iconArt.plus,
  check: iconArt.check,
  chevronLeft: iconArt.fwd,
  chevronRight: iconArt.back,
  chevronDown: iconArt.chev,
  search: iconArt.search,
  bell: iconArt.bell,
  flame: iconArt.flame,
  headphones: iconArt.headphones,
  video: `${box(2.5, 6, 12.5, 12, 2.5)}M15 11l6.5-3.5v9L15 13`,
  fileText: 'M14 3H7.5A2.5 2.5 0 0 0 5 5.5v13A2.5 2.5 0 0 0 7.5 21h9a2.5 2.5 0 0 0 2.5-2.5V8ZV8h5M9 13h6M9 16.5h6',
  note: iconArt.notes,
  download: iconArt.download,
  bookmark: iconArt.bookmark,
  bookPlus: `${closedBook}M12 6.3v6.4M8.8 9.5h6.4`,
  bookCheck: `${closedBook}M8.7 9.7l2.4 2.4 4.4-4.9`,
  flag: 'M5.5 21V4M5.5 4.5h11.7a.8.8 0 0 1 .7 1.2L15.5 9.3l2.4 3.6a.8.8 0 0 1-.7 1.2H5.5',
  target: (
    <>
      <path d={`${circle(12, 12, 9)}${circle(12, 12, 5)}`} />
      {filled(circle(12, 12, 1))}
    </>
  ),
  sparkle: (
    <>
      <path d="M12 3v3M12 18v3M3 12h3M18 12h3M5.6 5.6l2.2 2.2M16.2 16.2l2.2 2.2M18.4 5.6l-2.2 2.2M7.8 16.2l-2.2 2.2" />
      {filled(circle(12, 12, 1.5))}
    </>
  ),
  arrowLeft: 'M20 12H4.5M11 5.5 4.5 12l6.5 6.5',
  more: iconArt.more,
  leaf: iconArt.leaf,
  moon: iconArt.moon,
  sun: iconArt.sun,
  settings: iconArt.settings,
  grid: `${box(4, 4, 6.5, 6.5, 1.8)}${box(13.5, 4, 6.5, 6.5, 1.8)}${box(4, 13.5, 6.5, 6.5, 1.8)}${box(13.5, 13.5, 6.5, 6.5, 1.8)}`,
  trophy:
    'M7.5 4h9v5.5a4.5 4.5 0 0 1-9 0ZM7.5 5.5h-3V7a3.5 3.5 0 0 0 3.2 3.5M16.5 5.5h3V7a3.5 3.5 0 0 1-3.2 3.5M12 14v6M8.5 20.5h7',
  award: iconArt.badge,
  zap: iconArt.bolt,
  clock: iconArt.clock,
  lock: iconArt.lock,
  logOut: iconArt.logout,
  graduationCap: iconArt.cap,
} satisfies Record<string, ReactNode>

export type StudyIconName = keyof typeof studyIcons
