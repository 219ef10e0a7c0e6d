import type { InfiniteData } from '@tanstack/react-query'
import type { StudyBoard } from '../../data/records/room'
import type { CheerResult } from '../data/cheerInbox'
import { isSpecialCheer } from '../data/cheers'
import type { RoomCard } from '../data/roomCard'

// What the answer to a sent cheer changes in the answers that the device already has.

/** The card of the person who got the cheer. */
export function cheeredCard(card: RoomCard, { kind, cheers }: Pick<CheerResult, 'kind' | 'cheers'>): RoomCard {
  if (isSpecialCheer(kind)) return { ...card, cheers, my_specials: [...new Set([...card.my_specials, kind])] }
  return { ...card, cheers, my_cheer: kind, can_cheer: false }
}

/** A board as the cache holds it: in pages, or a single answer. */
export type CachedBoard = StudyBoard | InfiniteData<StudyBoard, number>

/** Counts the cheer in each row of the person. Everything else stays the same object, so that it isn't drawn again. */
export function cheeredBoard<Board extends CachedBoard>(board: Board, presenceId: string, kind: string): Board {
  if ('pages' in board) return { ...board, pages: board.pages.map(page => cheeredPage(page, presenceId, kind)) }
  return cheeredPage(board, presenceId, kind) as Board
}

function cheeredPage(page: StudyBoard, presenceId: string, kind: string): StudyBoard {
  if (!page.items.some(item => item.presence_id === presenceId)) return page
  const items = page.items.map(item =>
    item.presence_id === presenceId
      ? { ...item, cheers: { ...item.cheers, [kind]: (item.cheers[kind] ?? 0) + 1 } }
      : item,
  )
  return { ...page, items }
}
