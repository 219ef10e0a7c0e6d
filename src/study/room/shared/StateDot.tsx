import { presenceStateColor } from '../data/roomPeople'

/** Shows by its colour what a person in the room is doing. */
export const StateDot = ({ person }: { person: Parameters<typeof presenceStateColor>[0] }) => (
  <span aria-hidden className="size-1.5 shrink-0 rounded-full" style={{ background: presenceStateColor(person) }} />
)
