/*
 * Turns handouts into tiles without a wrapper, so they become direct items of whichever rail holds
 * them.
 */
import type { HandoutEntry } from '@/library/data/libraryRecords'
import { HandoutTile } from '@/library/handouts/HandoutTile'
import type { HomeHandout } from './useHomeHandouts'

/**
 * Spread after the handout's own fields, so this size wins over any w or h among them.
 */
export const coverSize = { w: 104, h: 144 }

export interface HandoutTilesProps {
  handouts: HomeHandout[]
  onOpenHandout: (entry: HandoutEntry) => void
}

export const HandoutTiles = ({ handouts, onOpenHandout }: HandoutTilesProps) =>
  handouts.map(handout => (
    <HandoutTile key={handout.entry.resource.id} {...handout} {...coverSize} onOpen={onOpenHandout} />
  ))
