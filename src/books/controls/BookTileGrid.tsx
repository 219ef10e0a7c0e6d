/*
 * Lays out tiles in two columns and reports a tap as the section and param of the tile. A tile has
 * two layouts, chosen by wide: a single row across both columns, or a narrow card whose text wraps
 * below the icon and the count. The parts hold no state, so what is shown depends on the tiles
 * passed in.
 */
import { toPersianDigits } from '@/core/format/persian'
import type { BookSection } from '@/core/nav/navEntry'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { SectionIcon, SectionTone } from '../page/shelfLook'
import { ToneIcon } from './ToneIcon'

/**
 * Section and param together form the React key, so two tiles in one grid must not share both.
 */
export interface BookTile {
  section: BookSection
  param?: string
  title: string
  sub: string
  icon: SectionIcon
  tone: SectionTone
  /**
   * The check is on the object, so a value of 0 is still shown. Without of there is no total after
   * it, while an of of 0 does appear.
   */
  count?: { value: number; of?: number }
  /** Spans both columns. */
  wide?: boolean
}

export type OpenSection = (section: BookSection, param?: string | null) => void

/** The tiles that lead to a book's sections, on the book's page and on a chapter's. */
export function BookTileGrid({ tiles, onOpen }: { tiles: readonly BookTile[]; onOpen: OpenSection }) {
  return (
    <div className="grid grid-cols-2 gap-2.5">
      {tiles.map(tile => (
        <Tile key={`${tile.section}:${tile.param}`} tile={tile} onClick={() => onOpen(tile.section, tile.param)} />
      ))}
    </div>
  )
}

function Tile({ tile, onClick }: { tile: BookTile; onClick: () => void }) {
  const { title, sub, icon, tone, count, wide } = tile
  // The tone becomes part of a CSS variable's name, so each SectionTone needs a matching --vm-
  // variable, or the glow is lost.
  const glow = `color-mix(in srgb, var(--vm-${tone}) 13%, transparent)`
  // In the narrow layout, order-last and w-full push the text onto a second line, which leaves
  // icon and count at opposite ends of the first. min-w-0 lets long titles shrink and truncate.
  return (
    <button
      type="button"
      onClick={onClick}
      className={mergeClassNames(
        'press-98 flex min-w-0 items-center gap-3 rounded-vm-xl bg-surf p-3.5 text-start shadow-vm-card',
        wide ? 'col-span-2' : 'flex-wrap justify-between gap-y-2.5',
      )}
      style={{ backgroundImage: `radial-gradient(120px circle at 100% 0, ${glow}, transparent)` }}
    >
      <ToneIcon icon={icon} tone={tone} />
      <span className={mergeClassNames('min-w-0', wide ? 'flex-1' : 'order-last w-full')}>
        <span className="block truncate font-black text-[14px] text-ink">{title}</span>
        <span className="block truncate text-[11.5px] text-faint">{sub}</span>
      </span>
      {count && <BookTileCount {...count} />}
      {wide && <Icon name="fwd" size={16} className="shrink-0 text-faint" />}
    </button>
  )
}

function BookTileCount({ value, of }: NonNullable<BookTile['count']>) {
  return (
    <span className="shrink-0 font-black text-[20px] text-ink">
      {toPersianDigits(value)}
      {of !== undefined && <span className="font-bold text-[11.5px] text-faint"> از {toPersianDigits(of)}</span>}
    </span>
  )
}
