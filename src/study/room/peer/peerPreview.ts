import type { BoardEntry, BoardWinner } from '../../data/records/room'

/** What the room already knows of a person whose card is opened. `activity` is null when they aren't here. */
export type PeerPreview = Pick<BoardEntry, 'presence_id' | 'first_name' | 'avatar' | 'activity' | 'is_self'>

export function peerPreview(person: BoardEntry | BoardWinner): PeerPreview {
  const { presence_id, first_name, avatar, is_self } = person
  const activity = 'here' in person && person.here ? (person.activity ?? 'focus') : null
  return { presence_id, first_name, avatar, is_self, activity }
}
