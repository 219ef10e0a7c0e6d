import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { CheerInboxRow } from '../cheers/CheerInboxRow'
import { useStudyRoomOpener } from '../data/roomOpener'
import { usePresence } from '../presence/usePresence'
import { LiveDot } from '../shared/LiveDot'
import { OwnDeskRow } from './OwnDeskRow'
import { RoomFacesRow } from './RoomFacesRow'
import { RoomGameStrip } from './RoomGameStrip'
import { usePrefetchRoom } from './usePrefetchRoom'

/** The study room beside the timer: who studies, the day's games, and the student's own desk. */
export function StudyRoomCard() {
  const presence = usePresence()
  const openRoom = useStudyRoomOpener()
  usePrefetchRoom()
  return (
    <section
      aria-label="اتاق مطالعه"
      className="flex flex-col gap-3.5 rounded-vm-xl bg-surf p-4 text-start shadow-vm-card"
    >
      <header className="flex items-center gap-2">
        <LiveDot />
        <h2 className="font-black text-[15px] text-ink">اتاق مطالعه</h2>
        {presence.total > 0 && (
          <span className="rounded-full bg-hover px-2 py-0.5 font-extrabold text-[11px] text-mut">
            {toPersianDigits(presence.total)} نفر
          </span>
        )}
        <span className="flex-1" />
        <button
          type="button"
          onClick={openRoom}
          className="-my-2 -me-1.5 flex shrink-0 items-center gap-1 rounded-vm-sm px-1.5 py-2 font-extrabold text-[12.5px] text-brand-text"
        >
          ورود به اتاق
          <Icon name="chev" size={12} strokeWidth={2.6} className="rotate-90" />
        </button>
      </header>
      <RoomFacesRow presence={presence} onOpen={openRoom} />
      <RoomGameStrip onOpenRoom={openRoom} />
      <OwnDeskRow self={presence.self} />
      <CheerInboxRow onOpenRoom={openRoom} />
    </section>
  )
}
