import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'

const ruleIcons: Partial<Record<string, IconName>> = {
  read_goftar: 'book',
  focus_full: 'timer',
  focus_countdown: 'hourglass',
  focus_stopwatch: 'clock',
  quiz_correct: 'exam',
  quiz_perfect: 'target',
  essay: 'pen',
  duel_win: 'duel',
  duel_draw: 'duel',
  break_question: 'bulb',
  streak_7: 'flame',
  streak_30: 'flame',
  profile_complete: 'user',
  welcome: 'gift',
  campaign: 'sparkle',
  invite: 'users',
  shop: 'palette',
  velmor_conversion: 'swap',
  cheer: 'sparkle',
  focus_video: 'scene',
  board_1: 'crown',
  board_2: 'crown',
  board_3: 'crown',
}

const kindIcons: Partial<Record<string, IconName>> = {
  read: 'book',
  focus: 'timer',
  quiz: 'exam',
  invite: 'users',
  streak: 'flame',
  welcome: 'gift',
  spend: 'palette',
  board: 'crown',
}

const afarinRuleIcon = (rule?: string | null, kind?: string): IconName =>
  ruleIcons[rule ?? ''] ?? kindIcons[kind ?? ''] ?? 'gift'

/** The tile of a way to earn or to spend afarin. */
export function AfarinRuleIcon({
  rule,
  kind,
  size = 36,
  muted = false,
}: {
  rule?: string | null
  kind?: string
  size?: number
  /** For what was spent. */
  muted?: boolean
}) {
  return (
    <span
      aria-hidden
      className={mergeClassNames(
        'inline-flex shrink-0 items-center justify-center rounded-vm-sm',
        muted ? 'bg-hover text-mut' : 'bg-gold-quiet text-gold-text',
      )}
      style={{
        width: size,
        height: size,
        boxShadow: muted ? undefined : 'inset 0 0 0 1px rgb(var(--vm-gold-rgb) / 22%)',
      }}
    >
      <Icon name={afarinRuleIcon(rule, kind)} size={Math.round(0.47 * size)} strokeWidth={2.2} />
    </span>
  )
}
