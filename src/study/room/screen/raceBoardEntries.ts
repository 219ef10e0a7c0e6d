import type { BoardEntry, StudyBoard } from '../../data/records/room'

/** A person of the race, or the places (counted from 1) that lie between the loaded top and the student's own. */
export type RaceBoardEntry = { kind: 'row'; item: BoardEntry } | { kind: 'gap'; from: number; to: number }

/** Eight people above the student, the student, and eight below. */
export const windowSize = 17
const peopleAbove = 8

/** Returns the student's place, counted from 0. It is null while they have no rank. */
function selfPosition({ self_rank, offset, items }: StudyBoard) {
  if (self_rank === null) return null
  const index = items.findIndex(({ is_self }) => is_self)
  return index >= 0 ? offset + index : Math.max(0, self_rank - 1)
}

/** Returns where the people around the student begin, or null while the student is among those who are loaded. */
export function selfWindowStart(head: StudyBoard | undefined, loaded: number) {
  const position = head ? selfPosition(head) : null
  return position !== null && position >= loaded ? Math.max(loaded, position - peopleAbove) : null
}

export const countLoaded = (pages: readonly StudyBoard[]) => pages.reduce((sum, { items }) => sum + items.length, 0)

/** Lists the loaded top and, after a gap, the people around the student. People may move while pages load. */
export function raceBoardEntries(pages: readonly StudyBoard[], window: StudyBoard | undefined): RaceBoardEntry[] {
  // A map keeps the place of a key's first value and the value of its last.
  const top = new Map(pages.flatMap(({ items }) => items.map(item => [item.presence_id, item] as const)))
  const around = window?.items.filter(({ presence_id }) => !top.has(presence_id)) ?? []
  const rows = (items: Iterable<BoardEntry>) => Array.from(items, item => ({ kind: 'row' as const, item }))
  const loaded = countLoaded(pages)
  const hasGap = window && around.length > 0 && window.offset > loaded
  const gap = hasGap ? [{ kind: 'gap' as const, from: loaded + 1, to: window.offset }] : []
  return [...rows(top.values()), ...gap, ...rows(around)]
}
