/*
 * Draws the line above a question with the round, the question's place in it, the time and the
 * music switch. It keeps no state: the parent supplies the finished text of the time and flips the
 * music.
 */
import { toPersianDigits } from '@/core/format/persian'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import type { DuelTurn } from '../data/duelRecords'

interface TurnHeadProps {
  turn: DuelTurn
  /** What is written about the time, or null. */
  time: string | null
  isLow: boolean
  isMusicOn: boolean
  onToggleMusic: () => void
}

export function TurnHead({ turn, time, isLow, isMusicOn, onToggleMusic }: TurnHeadProps) {
  // A turn without these fields reads as round 1, question 1 of 3. The defaults replace undefined
  // only, not null.
  const { round = 1, index = 1, count = 3 } = turn
  return (
    <header className="flex min-h-9 items-center gap-2">
      <Badge tone="brand" className="px-2.5 py-1 text-[11.5px]">{`دور ${toPersianDigits(round)}`}</Badge>
      <span className="font-bold text-[12px] text-mut">{toPersianDigits(`سؤال ${index} از ${count}`)}</span>
      <span
        role="timer"
        className={mergeClassNames('ms-auto font-black text-[14px]', isLow ? 'text-ember-text' : 'text-ink')}
      >
        {time}
      </span>
      <IconButton
        size={36}
        round
        label={isMusicOn ? 'موسیقی دوئل رو خاموش کن' : 'موسیقی دوئل رو روشن کن'}
        aria-pressed={isMusicOn}
        onClick={onToggleMusic}
      >
        <Icon name={isMusicOn ? 'music' : 'volumeoff'} size={17} />
      </IconButton>
    </header>
  )
}
