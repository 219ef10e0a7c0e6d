import type { ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { AvatarConfig } from '../data/avatar'
import { AvatarPortrait } from './AvatarPortrait'
import { FramedAvatarScene } from './FramedAvatarScene'

interface RoomProfileCardProps {
  avatar: AvatarConfig
  name: ReactNode
  /** Stands beside the portrait, or under the name when compact. */
  aside: ReactNode
  /** Further details, under the name. */
  children?: ReactNode
  /** The card's name for screen readers. */
  label: string
  /** The things in the room react to taps. */
  interactive?: boolean
  animated?: boolean
  /** Makes the portrait a button. */
  onPortrait?: () => void
  portraitLabel?: string
  /** The colour of a band around a portrait that is not a button. */
  ring?: string
  compact?: boolean
}

/** A student's room with the portrait over its lower edge, and who it is. */
export function RoomProfileCard({
  avatar,
  name,
  aside,
  children,
  label,
  interactive,
  animated,
  onPortrait,
  portraitLabel,
  ring,
  compact = false,
}: RoomProfileCardProps) {
  const portrait = <AvatarPortrait config={avatar} size={82} animated={animated} className="rounded-[26px]" />
  const frame = 'relative -mt-11 shrink-0 rounded-[26px]'
  const outline = '0 0 0 4px var(--vm-surf)'
  const shadow = '0 10px 18px -8px rgb(0 0 0 / 45%)'
  const hasDetails = aside || children

  return (
    <section aria-label={label} className="overflow-hidden rounded-vm-xl bg-surf shadow-vm-card">
      <FramedAvatarScene framing="room" config={avatar} interactive={interactive} animated={animated} />
      <div className={mergeClassNames('px-4', compact ? 'pb-3.5' : 'pb-4')}>
        <div className="flex items-start justify-between gap-3">
          {onPortrait ? (
            <button
              type="button"
              aria-label={portraitLabel}
              onClick={onPortrait}
              className={mergeClassNames(frame, 'press-96')}
              style={{ boxShadow: `${outline}, ${shadow}` }}
            >
              {portrait}
            </button>
          ) : (
            <span
              className={frame}
              style={{ boxShadow: [outline, ring && `0 0 0 7px ${ring}`, shadow].filter(Boolean).join(', ') }}
            >
              {portrait}
            </span>
          )}
          {compact ? (
            <div className="mt-2.5 flex min-w-0 flex-1 flex-col gap-1">
              {name}
              {hasDetails && (
                <div className="flex flex-wrap items-center gap-2">
                  {aside}
                  {children}
                </div>
              )}
            </div>
          ) : (
            aside && <div className="mt-2.5 flex min-w-0 items-center gap-2">{aside}</div>
          )}
        </div>
        {!compact && (
          <div className="mt-3 flex flex-col gap-2">
            {name}
            {children && <div className="flex flex-wrap items-center gap-2">{children}</div>}
          </div>
        )}
      </div>
    </section>
  )
}
