import type { ReactNode } from 'react'
import { box, circle, star } from '../icons/outlines'

const sword = (angle: number) => (
  <g transform={`rotate(${angle} 12 12)`}>
    <path d="M12-1l1.6 2.7V17h-3.2V1.7Z" fill="currentColor" strokeWidth="1" />
    <path d="M9 17.8h6M12 17.8v5" strokeWidth="2.4" />
  </g>
)

const solid = (path: string) => <path d={path} fill="currentColor" strokeWidth="1" />

/** Silhouettes on a 24 grid: `kept` is painted, `cut` is punched out of it. */
export const competitionArt = {
  challenge: {
    kept: (
      <>
        {solid(circle(12, 13.5, 8))}
        <path d="M9.5 2h5M12 2v4M18.8 6.2l1.2 1.2" strokeWidth="2.2" />
      </>
    ),
    cut: <path d="M8.3 13.9l2.6 2.5 4.8-5.5" strokeWidth="2.4" />,
  },
  duel: {
    kept: (
      <>
        {sword(45)}
        {sword(-45)}
      </>
    ),
    cut: null,
  },
  race: {
    kept: (
      <>
        {solid(
          'M8.5 21v-9.5a1.5 1.5 0 0 1 1.5-1.5h4a1.5 1.5 0 0 1 1.5 1.5V16H20a1.5 1.5 0 0 1 1.5 1.5v2A1.5 1.5 0 0 1 20 21H4a1.5 1.5 0 0 1-1.5-1.5v-4A1.5 1.5 0 0 1 4 14h4.5Z',
        )}
        {solid(star(12, 4.7, 3.3))}
      </>
    ),
    cut: <path d="M8.5 13.5V22M15.5 15.5V22M11.2 13.8l1.1-.8v4.5" strokeWidth="1.3" />,
  },
  trophy: {
    kept: (
      <>
        {solid('M6.8 3h10.4v6.5a5.2 5.2 0 0 1-10.4 0Z')}
        <path d="M6.8 5H3v1.5a4 4 0 0 0 4 4M17.2 5H21v1.5a4 4 0 0 1-4 4M12 14v5" strokeWidth="2" />
        {solid(box(7.3, 18.5, 9.4, 2.8, 1.2))}
      </>
    ),
    cut: null,
  },
  league: {
    kept: solid('M12 2.2 3.8 5.2v6.3c0 4.8 3.3 8.5 8.2 10.3 4.9-1.8 8.2-5.5 8.2-10.3V5.2Z'),
    cut: solid(star(12, 11.7, 4.2)),
  },
} satisfies Record<string, { kept: ReactNode; cut: ReactNode }>

export type CompetitionName = keyof typeof competitionArt
