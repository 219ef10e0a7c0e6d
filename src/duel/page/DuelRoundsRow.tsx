/*
 * Renders one table row of the scoreboard: avatar, a cell of answer bars for each round, and the
 * total of correct answers. The same questions serve both rows, and `side` selects whose answer is
 * read from each. The row has one cell per entry of `rounds`, so that array must match the round
 * columns in the table's head.
 */
import type { AvatarConfig } from '@/avatar/data/avatar'
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { DuelQuestion } from '../data/duelRecords'
import { SideAvatar } from '../shared/SideAvatar'
import { type DuelSide, sideTextColor } from '../shared/sides'

interface DuelRoundsRowProps {
  name: string
  avatar: AvatarConfig
  side: DuelSide
  rounds: readonly DuelQuestion[][]
}

/**
 * A missing answer counts as not correct, so an unanswered or hidden question still adds to the
 * length beside this count but not to the count itself.
 */
const countCorrect = (questions: readonly DuelQuestion[], side: DuelSide) =>
  questions.filter(question => question[side]?.correct).length

/** One side's answers, a bar for each. Answers that the student may not see yet are counted nowhere. */
export function DuelRoundsRow({ name, avatar, side, rounds }: DuelRoundsRowProps) {
  const correct = countCorrect(rounds.flat(), side)
  return (
    <tr>
      <th scope="row" className="py-1 text-start">
        <span className="sr-only">{name}</span>
        <SideAvatar config={avatar} size={21} side={side} className="align-middle" />
      </th>
      {rounds.map((questions, round) => (
        <td key={round} className="px-1.5">
          <span
            role="img"
            aria-label={toPersianDigits(`${countCorrect(questions, side)} از ${questions.length}`)}
            className="flex gap-1"
          >
            {questions.map(question => (
              <span
                key={question.position}
                className={mergeClassNames('h-1.5 min-w-0 flex-1 rounded-full', barColor(question, side))}
              />
            ))}
          </span>
        </td>
      ))}
      <td className={mergeClassNames('text-center font-black text-[14px]', sideTextColor[side])}>
        {correct ? toPersianDigits(correct) : '–'}
      </td>
    </tr>
  )
}

function barColor(question: DuelQuestion, side: DuelSide) {
  const answer = question[side]
  if (answer) return answer.correct ? 'bg-brand-mark' : 'bg-ember'
  // Without an answer to show, an opponent's question that was played gets a shade of its own, so
  // a hidden answer can be told from one not given yet.
  return side === 'opponent' && question.opponentPlayed ? 'bg-faint' : 'bg-ink/10'
}
