/*
 * Lays out the race from a list of entries that holds people and perhaps a gap between them. The
 * first three people go to the podium, and what follows them becomes a grid that useGrowingList
 * lengthens step by step. Times are worked out anew from the server's time and now at each render,
 * and the bars compare them with the leader's. Further pages are fetched in one of two ways: by
 * the button in the gap, or by the line at the end of the list.
 */
import type { RefObject } from 'react'
import type { AvatarConfig } from '@/avatar/data/avatar'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { Card } from '@/ui/surfaces/Card'
import { useGrowingList } from '@/ui/surfaces/useGrowingList'
import type { BoardEntry, StudyBoard } from '../../data/records/room'
import { todaySecondsNow } from '../data/roomPeople'
import { HiddenPeopleNote } from '../people/HiddenPeopleNote'
import { DeskCard } from '../race/DeskCard'
import { RaceHeader } from '../race/RaceHeader'
import { RacePodium } from '../race/RacePodium'
import { RaceRules } from '../race/RaceRules'
import { RankGapCard } from '../race/RankGapCard'
import type { RankChase } from '../race/rankChase'
import { rankPrize } from '../race/rankPrize'
import { timeShare } from '../race/StudyTimeBar'
import { BoardLoadMoreRow } from './BoardLoadMoreRow'
import { LoadMoreLine } from './LoadMoreLine'
import type { RaceBoard as RaceBoardQueries } from './useRaceBoard'

interface RaceBoardProps {
  ref: RefObject<HTMLDivElement | null>
  board: RaceBoardQueries
  head: StudyBoard
  now: number
  /** True when nobody has studied today. */
  isEmpty: boolean
  chase: RankChase | null
  ownRank: number | null
  avatar: AvatarConfig
  focusMinutes: number
  /** True while the others don't see the student. */
  isHidden: boolean
  onOpen: (person: BoardEntry) => void
}

/**
 * Shared with the skeleton at the foot of the board, so that the placeholder is as wide as the
 * desk that replaces it.
 */
const gridClass = 'grid grid-cols-3 gap-2 @medium/room:grid-cols-4'

/** Today's race: the podium with its rules, and the desks of everybody else. */
export function RaceBoard(props: RaceBoardProps) {
  const { ref, board, head, now, isEmpty, chase, ownRank, avatar, focusMinutes, isHidden, onOpen } = props
  const { top, around, entries } = board
  const { prizes, min_seconds: minSeconds, server_time: serverTime, leader_seconds: leader } = head
  const isPaying = prizes.some(prize => prize > 0)
  // An empty array vanishes in flatMap, which drops the gap and leaves the people alone.
  const rows = entries.flatMap(entry => (entry.kind === 'row' ? entry.item : []))
  const podium = rows.slice(0, 3)
  // Cuts the entries, not the rows, so that the gap stays in the grid. This holds because the gap
  // comes after the loaded top: with 30 people loaded, the podium takes entries 0 to 2 and the gap
  // stays at 27 of the rest.
  const rest = entries.slice(podium.length)
  // Counted within the rest, and -1 when the student is on the podium or not in the list. The
  // growing list then gets 0 as the index it needs.
  const ownIndex = rest.findIndex(entry => entry.kind === 'row' && entry.item.is_self)
  // The way to the own desk leads to its element.
  const [shown, grid] = useGrowingList(rest, { step: 6, neededIndex: Math.max(0, ownIndex) })
  // While a gap stands, its button is the way to the next page. The line at the end would
  // otherwise load pages that fill the gap, far above the place where the student is scrolling.
  const hasGap = entries.some(({ kind }) => kind === 'gap')

  return (
    <div ref={ref} className="flex flex-col gap-3">
      <Card className="flex flex-col gap-3.5">
        <RaceHeader endsAt={head.ends_at} paying={isPaying} empty={isEmpty} onEnd={() => void top.refetch()} />
        {chase && ownRank && <RankGapCard chase={chase} rank={ownRank} avatar={avatar} focusMinutes={focusMinutes} />}
        <RacePodium
          items={isEmpty ? [] : podium}
          prizes={prizes}
          minSeconds={minSeconds}
          serverTime={serverTime}
          now={now}
          onOpen={onOpen}
        />
        <RaceRules minSeconds={minSeconds} paying={isPaying} />
      </Card>
      {isEmpty && (
        <p className="flex items-center justify-center gap-2 px-4 text-center text-[12.5px] text-mut">
          <Icon name="users" size={16} className="shrink-0" />
          هر کس تایمرش رو روشن کنه، اتاقش همینجا کنار تو می‌آد.
        </p>
      )}
      {rest.length > 0 && (
        <div ref={grid} className={gridClass}>
          {shown.map(entry => {
            if (entry.kind === 'gap') {
              // Both ends belong to the gap: from 31 to 36 makes 6 people.
              const count = entry.to - entry.from + 1
              return (
                <BoardLoadMoreRow
                  key="gap"
                  count={count}
                  busy={top.isFetchingNextPage}
                  onMore={() => void top.fetchNextPage()}
                />
              )
            }
            const { item } = entry
            // The same seconds go to the card and to its bar, so that the two agree.
            const seconds = todaySecondsNow(item, serverTime, now)
            return (
              <DeskCard
                key={item.presence_id}
                item={item}
                seconds={seconds}
                share={timeShare(seconds, leader)}
                prize={rankPrize(prizes, item.rank)}
                hidden={item.is_self && isHidden}
                onOpen={onOpen}
              />
            )
          })}
        </div>
      )}
      {top.hasNextPage && !hasGap && shown.length === rest.length && <LoadMoreLine list={top} />}
      {around.isLoading && (
        <div aria-hidden className={gridClass}>
          <Skeleton rounded="lg" className="aspect-6/5 opacity-60" />
        </div>
      )}
      <HiddenPeopleNote count={head.hidden_count} />
    </div>
  )
}
