/*
 * Splits a group's board between a podium card and a list of rows, so that each item goes to just
 * one of the two. Whether anybody has studied today decides both the split and the line under the
 * title. Nothing is sorted here: the order of the board is the order on screen.
 */
import { Card } from '@/ui/surfaces/Card'
import type { StudyBoard } from '../../data/records/room'
import { BoardRow } from '../race/BoardRow'
import { RacePodium } from '../race/RacePodium'

const noPrizes = [0, 0, 0]

/** A study group's race of today. */
export function GroupBoardView({ board, now }: { board: StudyBoard; now: number }) {
  const { items, min_seconds, leader_seconds, server_time } = board
  const hasBegun = items.some(({ today_seconds }) => today_seconds > 0)
  // Five people of whom one has studied give three seats and two rows; five people all at zero
  // give no seats and five rows.
  const seated = hasBegun ? items.slice(0, 3) : []
  return (
    <section aria-label="امروزِ گروه" className="flex flex-col gap-2">
      <Card className="flex flex-col gap-3">
        <header>
          <h2 className="font-black text-[16px] text-ink">امروزِ گروه</h2>
          <p className="text-[12px] text-mut">
            {hasBegun ? 'کی امروز بیشتر خونده' : 'هنوز کسی از گروه امروز شروع نکرده'}
          </p>
        </header>
        <RacePodium items={seated} prizes={noPrizes} minSeconds={min_seconds} serverTime={server_time} now={now} />
      </Card>
      {/* Before anybody has studied the seats are empty, and everybody has a row. */}
      {items.slice(seated.length).map(person => (
        <BoardRow key={person.presence_id} item={person} serverTime={server_time} now={now} leader={leader_seconds} />
      ))}
    </section>
  )
}
