/*
 * Draws a portrait inside a fixed circle, whose padding leaves room for a ring coloured by the
 * person's activity.
 */
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import type { PresenceEntry } from '../../data/records/room'

const ringColors = { focus: 'var(--vm-brand-mark)', break: 'var(--vm-info)', paused: 'var(--vm-line-strong)' }

interface PresenceAvatarProps {
  person: Pick<PresenceEntry, 'avatar' | 'activity'>
  size: number
  ring?: boolean
}

/** A person's round picture, in a ring that shows whether they are focusing. */
export function PresenceAvatar({ person, size, ring = true }: PresenceAvatarProps) {
  // At least the ring's 2px, because the portrait is painted over an inset shadow and would cover
  // it. A size of 64 gives an inset of 4 and a portrait of 56.
  const inset = ring ? Math.max(2, Math.round(0.06 * size)) : 0
  return (
    <span
      className="relative block shrink-0 rounded-full"
      style={{
        width: size,
        height: size,
        padding: inset,
        boxShadow: ring ? `inset 0 0 0 2px ${ringColors[person.activity]}` : undefined,
      }}
    >
      <AvatarPortrait config={person.avatar} size={size - 2 * inset} animated={false} className="rounded-full" />
    </span>
  )
}
