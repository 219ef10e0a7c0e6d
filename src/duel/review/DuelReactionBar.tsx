import { useMutation } from '@tanstack/react-query'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { reactToDuel } from '../data/duelApi'
import { useStoreDuel } from '../data/duelQueries'
import { type DuelReaction, duelReactionEmoji, duelReactions } from '../data/duelRecords'

interface DuelReactionBarProps {
  duelId: string
  /** The reaction that the student has sent. */
  current: DuelReaction | null
  /** The opponent's first name. */
  to: string
}

export function DuelReactionBar({ duelId, current, to }: DuelReactionBarProps) {
  const storeDuel = useStoreDuel()
  const { mutate, isPending } = useMutation({
    mutationFn: (reaction: DuelReaction) => reactToDuel(duelId, reaction),
    networkMode: 'always',
    onSuccess: duel => {
      trackEvent('duel_react')
      return storeDuel(duel)
    },
  })
  return (
    <div className="flex w-full flex-col items-center gap-2">
      <p className="text-center text-[12.5px] text-mut">
        {current ? `واکنشت ${duelReactionEmoji[current]} برای ${to} رفت؛ عوضش کن:` : `یه واکنش برای ${to} بفرست`}
      </p>
      <div data-final role="group" aria-label={`واکنش برای ${to}`} className="flex gap-2">
        {duelReactions.map((reaction, index) => (
          <button
            key={reaction}
            type="button"
            aria-label={`واکنش ${toPersianDigits(index + 1)}`}
            aria-pressed={reaction === current}
            disabled={isPending}
            onClick={() => mutate(reaction)}
            className={mergeClassNames(
              'press-90 grid size-11 place-items-center rounded-full text-[21px] leading-none disabled:opacity-60',
              reaction === current
                ? 'bg-brand-quiet inset-ring-2 inset-ring-brand-mark'
                : 'bg-raised inset-ring inset-ring-line-strong hover:bg-hover',
            )}
          >
            {duelReactionEmoji[reaction]}
          </button>
        ))}
      </div>
    </div>
  )
}
