import { PresenceAvatar } from './PresenceAvatar'

interface StackedAvatarProps {
  person: Parameters<typeof PresenceAvatar>[0]['person']
  size: number
  /** The person's place in the row. Later ones lie under earlier ones. */
  place: number
}

/** One face of an overlapping row. */
export const StackedAvatar = ({ person, size, place }: StackedAvatarProps) => (
  <span
    className="relative block rounded-full bg-surf p-0.5"
    style={{ marginInlineStart: place > 0 ? -0.3 * size : 0, zIndex: 20 - place }}
  >
    <PresenceAvatar person={person} size={size} />
  </span>
)
