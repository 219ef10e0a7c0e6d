/*
 * Turns the server's reply to an answer into a coloured panel. The points and `timedOut` pick one
 * of three looks, which sets the icon, the colours and the headline together. Badges for the
 * streak and the opponent and the explanation are added only where there is something to tell.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { m } from '@/ui/motion/m'
import { popIn } from '@/ui/motion/presets'
import { Badge } from '@/ui/surfaces/Badge'
import { CardText } from '@/zerivu/cards/CardText'
import type { DuelAnswerReply } from '../data/duelRecords'

/**
 * The keys are the three outcomes that `TurnResult` tells apart; a further one would also need its
 * own headline there.
 */
const looks = {
  points: { icon: 'check', ground: 'bg-brand-quiet', mark: 'bg-grad-brand text-on-brand', text: 'text-brand-text' },
  late: { icon: 'clock', ground: 'bg-ember-quiet', mark: 'bg-ember text-on-brand', text: 'text-ember-text' },
  wrong: { icon: 'x', ground: 'bg-danger-quiet', mark: 'bg-danger text-bg', text: 'text-danger' },
} as const

interface TurnResultProps {
  reply: DuelAnswerReply
  /**
   * Already counts this answer. The badge starts at 2, as a single success is no streak.
   */
  streak: number
  opponentName: string
}

/** Says what the answer earned, how the opponent did, and why. */
export function TurnResult({ reply, streak, opponentName }: TurnResultProps) {
  const { points, timedOut, opponent, question } = reply
  // Points are tested first, so a reply that earned some looks like a success whatever `timedOut`
  // says. 17 points give `points`; 0 points give `late` if the time ran out and `wrong` otherwise.
  const look = looks[points > 0 ? 'points' : timedOut ? 'late' : 'wrong']
  // Stays undefined if the question comes without an answer, and the text below is left out then.
  const explanation = question.answer?.explanation
  return (
    <div role="status" className={mergeClassNames('flex flex-col gap-2 rounded-vm-lg p-3', look.ground)}>
      <m.div variants={popIn} initial="hidden" animate="show" className="flex flex-wrap items-center gap-2">
        <span className={mergeClassNames('grid size-7 shrink-0 place-items-center rounded-full', look.mark)}>
          <Icon name={look.icon} size={16} strokeWidth={3} />
        </span>
        <span className={mergeClassNames('font-black text-[15px]', look.text)}>
          {points > 0 ? (
            <>
              <span dir="ltr">{toPersianDigits(`+${points}`)}</span> امتیاز
            </>
          ) : timedOut ? (
            'وقت تموم شد'
          ) : (
            'این یکی غلط بود'
          )}
        </span>
        {points > 0 && streak > 1 && (
          <Badge tone="gold" className="px-2.5 py-1 text-[11.5px]">
            {`${toPersianDigits(streak)} تا پشت‌سرهم 🔥`}
          </Badge>
        )}
        {opponent && (
          <Badge tone={opponent.correct ? 'ember' : 'neutral'} className="ms-auto px-2.5 py-1 text-[11.5px]">
            {`${opponentName}: ${opponent.correct ? 'درست' : 'غلط'}`}
          </Badge>
        )}
      </m.div>
      {explanation && <CardText text={explanation} className="text-[13.5px] text-ink leading-7" />}
    </div>
  )
}
