import type { BoardEntry } from '../../data/records/room'
import { PodiumSeat } from './PodiumSeat'

interface RacePodiumProps<Entry extends BoardEntry> {
  /** Up to three people, in the order of their ranks. */
  items: readonly Entry[]
  prizes: readonly number[]
  /** The study time, or the score, that a prize needs. */
  minSeconds: number
  serverTime: string
  now: number
  /** Opens a person's card. Without it, nothing can be opened. */
  onOpen?: (person: Entry) => void
  /** Returns a score that is shown in place of the study time. */
  pointsOf?: (person: Entry) => number
}

/** Places as they stand on the podium, which is read from the right: second, first, third. */
const seats = [1, 0, 2]

/** The first three. A seat that nobody has taken is shown empty. */
export const RacePodium = <Entry extends BoardEntry>({ items, prizes, ...seat }: RacePodiumProps<Entry>) => (
  <div dir="rtl" className="grid grid-cols-[1fr_1.22fr_1fr] items-end gap-2">
    {seats.map(place => (
      <PodiumSeat
        key={items[place]?.presence_id ?? `seat-${place}`}
        {...seat}
        item={items[place]}
        place={place}
        prize={prizes[place] ?? 0}
      />
    ))}
  </div>
)
