import type { ReactNode } from 'react'
import { box, circle, star } from './outlines'

const darkInk = '#10151C'

const body = (path: string, opacity: number) => <path d={path} fill="currentColor" fillOpacity={opacity} />
const solid = (path: string) => <path d={path} fill="currentColor" strokeWidth="1" />

const sword = (angle: number) => (
  <g transform={`rotate(${angle} 12 12)`}>
    <path d="M12-.8l1.7 2.6V17h-3.4V1.8Z" fill="currentColor" fillOpacity=".38" strokeWidth="1.5" />
    <path d="M9.2 17.8h5.6M12 17.8v4" strokeWidth="2.2" />
    <path d={circle(12, 23, 1.4)} fill="currentColor" stroke="none" />
  </g>
)

/** Two-tone pictures on a 24 grid, drawn in the text colour that `KindIcon` sets. */
export const kindArt = {
  chapters: (
    <>
      {body(
        'M8 18H5.5A2.5 2.5 0 0 1 3 15.5v-10A2.5 2.5 0 0 1 5.5 3h8A2.5 2.5 0 0 1 16 5.5V6h-5.5A2.5 2.5 0 0 0 8 8.5Z',
        0.28,
      )}
      {body(box(8, 6, 13, 15, 2.5), 0.5)}
      <path d="M11.5 10.3h6M11.5 13.5h6M14 16.7h3.5" stroke={darkInk} />
    </>
  ),
  video: (
    <>
      {body(box(2.5, 4.5, 19, 15, 4), 0.35)}
      {solid('M10.3 9.3v5.4l4.4-2.7Z')}
    </>
  ),
  doc: (
    <>
      {body('M12.5 3H8a2.5 2.5 0 0 0-2.5 2.5v13A2.5 2.5 0 0 0 8 21h8a2.5 2.5 0 0 0 2.5-2.5V9Z', 0.32)}
      <path d="M12.5 3v4a2 2 0 0 0 2 2h4M9 13h6M11.5 17H15" />
    </>
  ),
  exam: (
    <>
      {body(box(4.5, 4, 15, 17, 3), 0.32)}
      {solid(box(8.8, 2.3, 6.4, 3.4, 1.3))}
      <path d="M9.2 11.5l2 2 3.8-4.3" strokeWidth="2.1" />
      <path d="M9.5 17.3h5" />
    </>
  ),
  mine: (
    <>
      {body(
        'M5.5 5.5A2.5 2.5 0 0 1 8 3h8a2.5 2.5 0 0 1 2.5 2.5v14.7a.8.8 0 0 1-1.3.6L12 17.2l-5.2 3.6a.8.8 0 0 1-1.3-.6Z',
        0.35,
      )}
      {solid(star(12, 9.9, 3))}
    </>
  ),
  note: (
    <>
      {body('M10 20.5h7.5a3 3 0 0 0 3-3v-11a3 3 0 0 0-3-3h-11a3 3 0 0 0-3 3V14Z', 0.35)}
      <path d="M10 20.5V16a2 2 0 0 0-2-2H3.5M8 8h8M12.5 12H16" />
    </>
  ),
  upload: (
    <>
      {body('M7.2 18.5a4.7 4.7 0 0 1-.7-9.3 5.9 5.9 0 0 1 11.3.8 4.3 4.3 0 0 1-.6 8.5Z', 0.35)}
      <path d="M12 21.5v-8.8M8.8 15.5l3.2-3.2 3.2 3.2" strokeWidth="2" />
    </>
  ),
  focus: (
    <>
      {body(circle(12, 13, 8.3), 0.32)}
      <path d="M9.8 1.9h4.4M12 1.9v2.8" />
      {solid('M12.3 8.9c.3 2.2 2.7 3.1 2.7 5.4a3 3 0 0 1-6 0c0-1.4.8-2.1 1.2-3 .4.5.7.7 1.1.8.1-1.2.3-2.2 1-3.2Z')}
    </>
  ),
  image: (
    <>
      {body(box(2.5, 4, 19, 16, 3.5), 0.32)}
      {solid(circle(8, 9.2, 1.5))}
      <path d="M3 17.3l4.5-3.8 3.5 2.7 4.3-4.5 5.7 5" />
    </>
  ),
  camera: (
    <>
      {body(
        'M2.5 9.5A2.5 2.5 0 0 1 5 7h1.9a1.7 1.7 0 0 0 1.4-.8l.8-1.3a2 2 0 0 1 1.7-.9h2.4a2 2 0 0 1 1.7.9l.8 1.3a1.7 1.7 0 0 0 1.4.8H19a2.5 2.5 0 0 1 2.5 2.5V17.5A2.5 2.5 0 0 1 19 20H5a2.5 2.5 0 0 1-2.5-2.5Z',
        0.32,
      )}
      {solid(circle(12, 13.2, 3))}
    </>
  ),
  league: (
    <>
      {body('M12 2.5 4 5.5v6c0 4.7 3.2 8.3 8 10 4.8-1.7 8-5.3 8-10v-6Z', 0.32)}
      {solid(star(12, 11.7, 3.6))}
    </>
  ),
  challenge: (
    <>
      {body(circle(12, 13, 8.3), 0.32)}
      <path d="M9.8 1.9h4.4M12 1.9v2.8" />
      <path d="M8.7 13.3l2.4 2.3 4.3-4.9" strokeWidth="2.1" />
    </>
  ),
  race: (
    <>
      <g strokeWidth="1.7">
        {body('M8.7 20.5v-9a1 1 0 0 1 1-1h4.6a1 1 0 0 1 1 1v9Z', 0.32)}
        {body('M8.7 20.5V14H3.5a1 1 0 0 0-1 1v4.5a1 1 0 0 0 1 1Z', 0.32)}
        {body('M15.3 20.5v-4.5h5.2a1 1 0 0 1 1 1v2.5a1 1 0 0 1-1 1Z', 0.32)}
      </g>
      {solid(star(12, 5, 2.9))}
    </>
  ),
  trophy: (
    <>
      {body('M7 3h10v6.5a5 5 0 0 1-10 0Z', 0.32)}
      <path d="M7 5H3.5v1.5A3.7 3.7 0 0 0 7.2 10.2M17 5h3.5v1.5a3.7 3.7 0 0 1-3.7 3.7M12 14.5v3.5" />
      {solid(box(7.7, 18.3, 8.6, 2.7, 1.2))}
    </>
  ),
  duel: (
    <>
      {sword(45)}
      {sword(-45)}
    </>
  ),
} satisfies Record<string, ReactNode>

export type KindName = keyof typeof kindArt
