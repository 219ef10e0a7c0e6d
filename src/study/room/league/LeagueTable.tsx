import { Fragment } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Card } from '@/ui/surfaces/Card'
import type { LeagueEntry, LeagueState } from '../../data/records/room'
import { BoardRow } from '../race/BoardRow'
import { RacePodium } from '../race/RacePodium'
import { rankPrize } from '../race/rankPrize'
import { leagueZoneLines, podiumSize } from './leagueZoneLines'

const scoreOf = ({ score }: LeagueEntry) => score

interface LeagueTableProps {
  league: LeagueState
  members: readonly LeagueEntry[]
  now: number
}

/** The student's group, with lines where going up ends and going down begins. */
export function LeagueTable({ league, members, now }: LeagueTableProps) {
  const { prizes, min_score, newcomer_start, server_time, leader_score } = league
  const { upAfter, downBefore } = leagueZoneLines(members, league)
  const linesAfter = (index: number) => (
    <>
      {upAfter === index && <LeagueZoneSeparator kind="up" />}
      {downBefore === index + 1 && <LeagueZoneSeparator kind="down" />}
    </>
  )
  return (
    <section aria-label="جدول گروه" className="flex flex-col gap-2.5">
      <h3 className="px-1 font-black text-[15px] text-ink">جدول گروهت</h3>
      <Card tone="raised">
        <RacePodium
          items={members.slice(0, podiumSize)}
          prizes={prizes}
          minSeconds={min_score + newcomer_start}
          serverTime={server_time}
          now={now}
          pointsOf={scoreOf}
        />
      </Card>
      {linesAfter(podiumSize - 1)}
      {members.slice(podiumSize).map((member, index) => (
        <Fragment key={member.presence_id}>
          <BoardRow
            item={member}
            serverTime={server_time}
            now={now}
            leader={leader_score}
            prize={rankPrize(prizes, member.rank)}
            points={member.score}
          />
          {linesAfter(index + podiumSize)}
        </Fragment>
      ))}
    </section>
  )
}

const separators = {
  up: { text: '▲ منطقهٔ صعود', look: 'text-brand-text' },
  down: { text: '▼ منطقهٔ سقوط', look: 'text-ember-text' },
}

function LeagueZoneSeparator({ kind }: { kind: keyof typeof separators }) {
  const { text, look } = separators[kind]
  const line = <span aria-hidden className="h-0 flex-1 border-current border-t-[1.5px] border-dashed opacity-50" />
  return (
    <p className={mergeClassNames('flex items-center gap-2.5 py-0.5 font-extrabold text-[11.5px]', look)}>
      {line}
      {text}
      {line}
    </p>
  )
}
