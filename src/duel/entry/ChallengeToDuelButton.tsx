import type { SyntheticEvent } from 'react'
import type { AvatarConfig } from '@/avatar/data/avatar'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { CompetitionBadge } from '@/ui/marks/CompetitionBadge'
import { CompetitionGlyph } from '@/ui/marks/CompetitionGlyph'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { FeatureCard } from '@/ui/surfaces/FeatureCard'
import { challengeToDuel } from '../create/duelChallenge'

interface ChallengeToDuelButtonProps {
  /** Names the student in the study room. */
  presenceId: string
  firstName: string
  avatar: AvatarConfig | null
  /** For the two small looks, which are `round` and the pill that it is without any look. */
  className?: string
  /** A round button with the glyph alone, for the end of a row. */
  round?: boolean
  /** A card with a line that says what a duel is. */
  tile?: boolean
  /** A large button as wide as its container. */
  block?: boolean
  /** Called once a duel was created, right before its page opens. */
  onStarted?: () => void
}

/** Challenges a student of the study room to a duel. */
export function ChallengeToDuelButton({
  presenceId,
  firstName,
  avatar,
  onStarted,
  ...look
}: ChallengeToDuelButtonProps) {
  const isOn = useFeatureFlag('duels')
  return (
    isOn && (
      <ChallengeLook
        {...look}
        label={`دوئل با ${firstName}`}
        onClick={() => challengeToDuel({ opponent: { presenceId, firstName, avatar }, onStarted })}
      />
    )
  )
}

interface ChallengeLookProps extends Pick<ChallengeToDuelButtonProps, 'className' | 'round' | 'tile' | 'block'> {
  label: string
  onClick: () => void
}

function ChallengeLook({ label, className, round, tile, block, onClick }: ChallengeLookProps) {
  const openOnly = (event: SyntheticEvent) => {
    event.stopPropagation()
    onClick()
  }
  if (round) {
    return (
      <IconButton
        label={label}
        size={38}
        tone="brand"
        round
        className={mergeClassNames('inset-ring-0', className)}
        onClick={openOnly}
      >
        <CompetitionGlyph name="duel" size={18} />
      </IconButton>
    )
  }
  if (tile) {
    return (
      <FeatureCard
        tone="#B8F03C"
        tile={<CompetitionBadge name="duel" size={44} />}
        label={label}
        title={label}
        subtitle="۹ سؤال تستی از کتابی که انتخاب می‌کنی؛ نوبتی جواب می‌دید"
        onClick={onClick}
      />
    )
  }
  if (block) {
    return (
      <Button variant="tonal" size="lg" block icon={<CompetitionGlyph name="duel" size={19} />} onClick={onClick}>
        {label}
      </Button>
    )
  }
  return (
    <Button
      variant="tonal"
      size="xs"
      pill
      aria-label={label}
      className={className}
      icon={<CompetitionGlyph name="duel" size={14} />}
      onClick={openOnly}
    >
      دوئل
    </Button>
  )
}
