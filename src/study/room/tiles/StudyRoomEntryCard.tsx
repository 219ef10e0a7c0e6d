import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { useStudyRoomOpener } from '../data/roomOpener'
import { roomPeopleSummary } from '../data/roomPeople'
import { type PresenceView, usePresence } from '../presence/usePresence'
import { LiveDot } from '../shared/LiveDot'
import { MoreFaces } from '../shared/MoreFaces'
import { StackedAvatar } from '../shared/StackedAvatar'

const shownFaces = 3

/** One line about the study room, which opens it. */
export function StudyRoomEntryCard({ onOpen }: { onOpen?: () => void }) {
  const opener = useStudyRoomOpener()
  const presence = usePresence()
  const { total } = presence
  return (
    <button
      type="button"
      onClick={onOpen ?? opener}
      aria-label="ورود به اتاق مطالعه"
      className="press-98 flex min-h-17 w-full items-center gap-2.5 rounded-vm-xl bg-surf px-3.5 py-1 text-start shadow-vm-card"
    >
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5 whitespace-nowrap">
          <span className="shrink-0 font-black text-[14px] text-ink">اتاق مطالعه</span>
          {total > 0 && (
            <span className="flex h-5 min-w-0 items-center gap-1 rounded-full bg-brand-quiet px-1.5 font-extrabold text-[10.5px] text-brand-text">
              <LiveDot />
              <span className="truncate">{toPersianDigits(total)} نفر الان</span>
            </span>
          )}
        </span>
        <EntryLine {...presence} />
      </span>
      <span aria-hidden className="isolate flex shrink-0 items-center">
        <EntryFaces {...presence} />
      </span>
      <Icon name="chev" size={14} strokeWidth={2.4} className="shrink-0 rotate-90 text-faint" />
    </button>
  )
}

const isWaiting = ({ load, total }: PresenceView) => total === 0 && load === 'loading'

function EntryLine(presence: PresenceView) {
  if (isWaiting(presence)) return <Skeleton rounded="sm" className="mt-1.5 h-3 w-36" />
  return (
    <span className="mt-0.5 line-clamp-2 font-semibold text-[11.5px] text-faint leading-[calc(16/11.5)]">
      {entryText(presence)}
    </span>
  )
}

function entryText({ people, total, load }: PresenceView) {
  if (total === 0) {
    return load === 'offline'
      ? 'به جمع وصل نیستی؛ مطالعه‌ات روی دستگاه ادامه داره'
      : 'اتاق خلوته؛ با شروع تایمرت اولین نفری'
  }
  const names = roomPeopleSummary(people, total)
  if (names) return names
  const focusing = people.filter(({ activity }) => activity === 'focus').length
  return focusing > 0 ? `${toPersianDigits(focusing)} نفر سر تمرکز` : 'تو الان سر میزی'
}

function EntryFaces(presence: PresenceView) {
  const { people, total } = presence
  const places = [0, 1, 2]
  if (isWaiting(presence)) {
    return places.map(place => <Skeleton key={place} rounded="full" className="-ms-2.5 size-8.5 first:ms-0" />)
  }
  if (total === 0) return places.map(place => <EmptySeat key={place} />)
  const shown = people.slice(0, shownFaces)
  return (
    <>
      {shown.map((person, place) => (
        <StackedAvatar key={person.presence_id} person={person} size={34} place={place} />
      ))}
      {/* On the smallest phones the texts need its place, and they tell the number as well. */}
      <span className="max-[380px]:hidden">
        <MoreFaces count={total - shown.length} size={34} />
      </span>
    </>
  )
}

const EmptySeat = () => (
  <span className="-ms-2.5 grid size-9.5 place-items-center rounded-full border border-line-strong border-dashed bg-surf first:ms-0">
    <span className="size-1 rounded-full bg-faint" />
  </span>
)
