import type { CSSProperties } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { type RunLinkKind, type RunTone, runColors } from './runRow'

/** The colour in which an ember link and an ice link meet. */
const melted = '#A7A197'

interface RunLinkProps {
  side: 'start' | 'end'
  link: RunLinkKind | null
  /** The colour of the day to which this half belongs. */
  own?: RunTone
}

/** Half a link: from the middle of its column to the column's edge, behind the day's circle. */
export function RunLink({ side, link, own = 'ember' }: RunLinkProps) {
  if (!link) return null
  const isDashed = link === 'pending' || link === 'thaw'
  return (
    <span
      className={mergeClassNames(
        'absolute top-1/2 -translate-y-1/2',
        side === 'start' ? 'start-0 end-1/2' : 'start-1/2 end-0',
        isDashed ? 'border-t-2 border-dashed' : 'h-1',
        // On a narrow phone the circle leaves too little of the column for the link to fade out.
        link === 'fade' && '-start-2.5',
      )}
      style={linkStyle(link, runColors[own], side === 'start' ? 'to right' : 'to left')}
    />
  )
}

/** `outward` leads from the circle to the neighbour. The circle covers the first 18 px. */
function linkStyle(link: RunLinkKind, own: string, outward: string): CSSProperties {
  switch (link) {
    case 'pending':
      return { borderColor: 'rgb(255 138 61 / 45%)' }
    case 'thaw':
      return { borderColor: 'rgb(79 184 240 / 55%)' }
    case 'melt':
      return { background: `linear-gradient(${outward}, ${own} 18px, ${melted})` }
    case 'fade':
      return { background: `linear-gradient(${outward}, ${runColors.ember} 18px, transparent)` }
    default:
      return { background: runColors[link === 'ice' ? 'ice' : 'ember'] }
  }
}
