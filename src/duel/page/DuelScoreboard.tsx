/*
 * Lays out the state of a duel from a single `DuelDetail`: player tiles around the score, a line
 * on the mood, whose turn it is, a bar split by the scores and a table of the rounds. The figures
 * and texts come from the pure functions in `scoreboardView`, so this code only decides on layout
 * and emphasis. The digit count drives the sizes, and the same leader value decides which tile
 * gets the crown.
 */
import type { CSSProperties } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import type { DuelDetail, DuelSummary } from '../data/duelRecords'
import { DuelBand } from '../shared/DuelBand'
import { DuelPlayerTile } from './DuelPlayerTile'
import { DuelRoundsRow } from './DuelRoundsRow'
import { DuelScoreDigits } from './DuelScoreDigits'
import css from './scoreboard.module.css'
import { countHiddenAnswers, leaderOf, moodLine, questionsByRound, scoreDigits, shareOfScore } from './scoreboardView'

/**
 * The most digits both scores may have together before the layout turns compact: 99 to 99 has four
 * and still fits, 120 to 95 has five and doesn't.
 */
const widestDigits = 4

/** How the duel stands: the two students with their scores, and every answer so far. */
export function DuelScoreboard({ duel }: { duel: DuelDetail }) {
  const { me, opponent } = duel
  // Null on a tie and for a declined duel, and then neither tile is crowned. After a forfeit the
  // leader can be the side with fewer points, so the crown and the bar below may point to
  // different sides.
  const leader = leaderOf(duel)
  const digits = scoreDigits(duel)
  // Shrinks the tiles and the VS mark from five digits on. The `--plain-size` value drops one step
  // later, from 32 to 28 pixels at six digits, as in 100 to 100.
  const isCompact = digits > widestDigits
  return (
    <section className="relative flex flex-col gap-3 rounded-vm-xl bg-surf px-3 pt-2.5 pb-3.5 shadow-vm-card">
      <DuelBand height={150} />
      <div className="relative flex items-center justify-between">
        <DuelPlayerTile name="تو" player={me} side="me" isLeading={leader === 'me'} isCompact={isCompact} />
        <div className={mergeClassNames(css.box, 'min-w-0 flex-1')}>
          <div
            role="img"
            aria-label={toPersianDigits(`امتیاز: تو ${me.score}، ${opponent.firstName} ${opponent.score}`)}
            data-compact={isCompact || undefined}
            className={mergeClassNames(css.score, 'flex items-center justify-center gap-1.5 font-black leading-none')}
            style={{ '--digits': digits, '--plain-size': digits > 5 ? '28px' : '32px' } as CSSProperties}
          >
            <DuelScoreDigits score={me.score} side="me" />
            <span
              aria-hidden
              className={mergeClassNames(
                css.versus,
                'rounded-[5px] bg-white px-1 py-0.5 text-[#10151C] shadow-vm-float',
                isCompact ? 'text-[9px]' : 'text-[12px]',
              )}
            >
              VS
            </span>
            <DuelScoreDigits score={opponent.score} side="opponent" />
          </div>
        </div>
        <DuelPlayerTile
          name={opponent.firstName}
          player={opponent}
          side="opponent"
          isLeading={leader === 'opponent'}
          isCompact={isCompact}
        />
      </div>
      <div className="relative flex flex-col items-center gap-2">
        <p className="text-center font-extrabold text-[13px] text-ink">{moodLine(duel)}</p>
        <TurnBadge duel={duel} />
      </div>
      <div aria-hidden className="h-1.5 overflow-clip rounded-full bg-grad-ember">
        <div
          className="h-full rounded-full bg-brand-mark transition-[width] duration-500"
          style={{ width: `${100 * shareOfScore(duel)}%` }}
        />
      </div>
      <RoundsTable duel={duel} />
    </section>
  )
}

function TurnBadge({ duel: { status, myTurn, opponent } }: { duel: DuelSummary }) {
  // Every status other than active counts as over here, so `myTurn` is read only while the duel
  // runs.
  if (status !== 'active') return <Badge className="bg-ink/6 px-3 py-1 text-[11.5px]">دوئل تموم شد</Badge>
  return (
    <Badge
      tone={myTurn ? 'brand' : 'ember'}
      className="px-3 py-1 text-[11.5px]"
      icon={<span className="size-1.5 rounded-full bg-current" />}
    >
      {myTurn ? 'نوبت توئه' : `نوبت ${opponent.firstName}`}
    </Badge>
  )
}

function RoundsTable({ duel }: { duel: DuelDetail }) {
  const { status, turnRounds, questions, me, opponent } = duel
  // Has three entries even when a round has no questions, which keeps the cells of both rows under
  // the three fixed round headings.
  const rounds = questionsByRound(questions)
  // Only the first round of the turn is highlighted: with rounds 2 and 3 to play, that is 2.
  // Undefined matches no heading, so a duel that is over, or a turn without rounds, highlights
  // none.
  const current = status === 'active' ? turnRounds[0] : undefined
  return (
    <div className="flex flex-col gap-2">
      <table aria-label="سؤال‌ها، دور به دور" className="w-full table-fixed">
        <thead className="text-[11px]">
          <tr>
            <td className="w-8" />
            {[1, 2, 3].map(round => (
              <th
                key={round}
                scope="col"
                className={round === current ? 'font-extrabold text-brand-text' : 'font-bold text-faint'}
              >
                {`دور ${toPersianDigits(round)}`}
              </th>
            ))}
            <th scope="col" className="w-11 font-bold text-faint">
              درست
            </th>
          </tr>
        </thead>
        <tbody>
          <DuelRoundsRow name="تو" avatar={me.avatar} side="me" rounds={rounds} />
          <DuelRoundsRow name={opponent.firstName} avatar={opponent.avatar} side="opponent" rounds={rounds} />
        </tbody>
      </table>
      {countHiddenAnswers(duel) > 0 && (
        <p className="flex items-center justify-center gap-1.5 text-[11.5px] text-faint">
          <Icon name="lock" size={13} className="shrink-0" />
          {`جواب‌های ${opponent.firstName} بعد از جواب تو باز می‌شن`}
        </p>
      )}
    </div>
  )
}
