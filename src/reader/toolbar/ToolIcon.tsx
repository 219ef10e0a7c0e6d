/*
 * Draws the icon of a reader tool. `toolArt` maps each tool id either to the name of an app icon
 * or to an SVG path, and `ToolIcon` picks the matching component. The map is a `Record` over all
 * the ids, so a new tool doesn't compile until it has art here.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { box } from '@/ui/icons/outlines'
import { LineIcon } from '../notes/LineIcon'
import type { ReaderToolId } from '../state/readerTools'

/**
 * A letter A that ends at y = 15.5, which leaves room for the line that `underline` and `squiggly`
 * append near y = 20. Whatever is appended must begin with an absolute `M`, to start a new stroke
 * away from the letter.
 */
const letter = 'M7.5 15.5 12 4l4.5 11.5M9 12h6'

/** Each tool has either an icon of the app or an outline of its own. */
const toolArt: Record<ReaderToolId, IconName | { outline: string }> = {
  read: 'hand',
  snapshot: 'crop',
  select: { outline: 'M8 4h2a2 2 0 0 1 2 2v12a2 2 0 0 1-2 2H8M16 4h-2a2 2 0 0 0-2 2v12a2 2 0 0 0 2 2h2M9.5 12h5' },
  eraser: {
    outline: 'M20 20H8.5l-4-4a2 2 0 0 1 0-2.8l8.7-8.7a2 2 0 0 1 2.8 0L20 8.5a2 2 0 0 1 0 2.8L11.3 20M8.5 9.2l6.8 6.8',
  },
  highlight: { outline: `${box(3, 4, 18, 16, 3)}M8.5 16 12 8l3.5 8M9.8 13.5h4.4` },
  underline: { outline: `${letter}M5 20h14` },
  squiggly: { outline: `${letter}M4 20q2-2.5 4 0t4 0 4 0 4 0` },
  strikeout: { outline: 'M6.5 19 12 5l5.5 14M3.5 13h17' },
  ink: 'pen',
  inkHighlighter: 'hl',
  square: { outline: box(3.5, 5.5, 17, 13, 2) },
  circle: { outline: 'M3 12a9 7 0 1 1 18 0 9 7 0 1 1-18 0Z' },
  line: { outline: 'M5 19 19 5' },
  lineArrow: { outline: 'M19 19 5 5M5 14V5h9' },
  polyline: { outline: 'M3 17 9 7l6 10 6-10' },
  polygon: { outline: 'M12 3.5l9 6.5-3.5 10.5h-11L3 10Z' },
  note: 'note',
  freeText: { outline: 'M5 7.5V5h14v2.5M12 5v14M9 19h6' },
  freeTextCallout: { outline: `${box(8, 3.5, 13, 9.5, 2.5)}M12 13l-8 7.5M4 16v4.5h4.5M12 8.2h5` },
}

/**
 * A string is the name of an app icon, and an object carries an outline, so the type of the value
 * is enough to choose the component.
 */
export function ToolIcon({ tool, size = 20 }: { tool: ReaderToolId; size?: number }) {
  const art = toolArt[tool]
  return typeof art === 'string' ? <Icon name={art} size={size} /> : <LineIcon outline={art.outline} size={size} />
}
