import { toPersianDigits } from '@/core/format/persian'
import { usePresence } from '../presence/usePresence'
import { PresenceAvatar } from '../shared/PresenceAvatar'

const ringColors = { focus: '#B8F03C', break: '#6BB6FF', paused: 'rgb(255 255 255 / 30%)' }
const rim = '0 0 0 2px #10151c'

interface RoomPeopleStackProps {
  onOpen: () => void
  /** The number of faces. */
  shown?: number
}

/** Shows on the dark focus screen who else is studying. Alone, the student sees nothing. */
export function RoomPeopleStack({ onOpen, shown = 2 }: RoomPeopleStackProps) {
  const { people, total, self } = usePresence()
  const others = people.filter(({ is_self }) => !is_self)
  if (others.length === 0) return null

  const count = Math.max(others.length, total - (self ? 1 : 0))
  const faces = others.slice(0, shown)
  const extra = count - faces.length
  return (
    <button
      type="button"
      dir="rtl"
      onClick={onOpen}
      aria-label={`${count === 1 ? '۱ نفر کنارته' : `${toPersianDigits(count)} نفر کنارتن`}، اتاق مطالعه`}
      className="press-96 flex shrink-0 items-center"
    >
      {extra > 0 && (
        <bdi
          dir="ltr"
          className="grid size-9 place-items-center rounded-full bg-white/12 font-extrabold text-[#F4F3EE] text-[12px]"
          style={{ boxShadow: rim }}
        >
          +{toPersianDigits(extra)}
        </bdi>
      )}
      {faces.map((person, place) => (
        <span
          key={person.presence_id}
          className="relative rounded-full border-2"
          style={{
            borderColor: ringColors[person.activity],
            boxShadow: rim,
            marginInlineStart: place > 0 || extra > 0 ? -10 : 0,
            zIndex: faces.length - place,
          }}
        >
          <PresenceAvatar person={person} size={32} ring={false} />
        </span>
      ))}
    </button>
  )
}
