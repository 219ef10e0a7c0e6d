import { circle } from '@/ui/icons/outlines'
import { corePath, flamePath } from '@/ui/marks/flameArt'
import { type CheerKind, isCheerKind } from '../data/cheers'

/** Path data on a 24 grid. */
interface CheerGlyphArt {
  /** Filled shapes. */
  solid?: string
  /** Lines of 3 units. */
  lines?: string
  /** Shapes that are punched out of the others. */
  cut?: string
}

// These are plain data, because the home-screen widget draws cheers without React.
const cheerGlyphs: Record<CheerKind, CheerGlyphArt> = {
  clap: { lines: 'M3 17.5l5.8-5.8 4 4L20.5 8M14.8 7h6.2v6.2' },
  fire: { solid: flamePath, cut: corePath },
  keep_going: { lines: 'M19.8 13.2a8 8 0 1 1-2.4-6.9M18.2 2.4v4.8h-4.8' },
  bravo: {
    solid:
      'M3.6 11h2a.8.8 0 0 1 .8.8v7.9a.8.8 0 0 1-.8.8h-2a.8.8 0 0 1-.8-.8v-7.9a.8.8 0 0 1 .8-.8ZM9 11.4l3-7.9c1.9 0 3.1 1.5 2.7 3.4l-.7 3h4.6a2.2 2.2 0 0 1 2.1 2.7l-1.3 5.9a2.6 2.6 0 0 1-2.5 2H9Z',
  },
  rocket: {
    solid:
      'M12 1.8c3.3 2.3 4.8 5.5 4.8 9 0 1.9-.4 3.6-1.1 5H8.3c-.7-1.4-1.1-3.1-1.1-5 0-3.5 1.5-6.7 4.8-9ZM5.7 12.2v4.6L2.8 19v-3.5ZM18.3 12.2v4.6L21.2 19v-3.5ZM9.9 18.4h4.2L12 22.6Z',
    cut: circle(12, 9.3, 1.9),
  },
  brain: {
    solid: `M10 3.5c1.3 6.2 2.8 7.7 9 9-6.2 1.3-7.7 2.8-9 9-1.3-6.2-2.8-7.7-9-9 6.2-1.3 7.7-2.8 9-9ZM19 1.6c.5 2.3 1.1 2.9 3.4 3.4-2.3.5-2.9 1.1-3.4 3.4-.5-2.3-1.1-2.9-3.4-3.4 2.3-.5 2.9-1.1 3.4-3.4Z${circle(19.4, 19.2, 1.3)}`,
  },
  crown: {
    solid: 'M2.3 7.5 6 10.3l1.6-5.5L10.2 9 12 3l1.8 6 2.6-4.2L18 10.3l3.7-2.8-1.8 9H4.1ZM4.7 19h14.6v2H4.7Z',
    cut: circle(12, 13, 1.7),
  },
}

/** A kind of a newer server gets the sparkle. */
export const cheerGlyph = (kind: string) => cheerGlyphs[isCheerKind(kind) ? kind : 'brain']
