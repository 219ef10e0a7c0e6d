/*
 * Groups the study room's entry card and its game tiles in one labelled section, where both get
 * the same callback for opening the room.
 */
import { HomeGameTiles } from '@/study/room/tiles/HomeGameTiles'
import { StudyRoomEntryCard } from '@/study/room/tiles/StudyRoomEntryCard'

export const HomeRoomSection = ({ onOpenRoom }: { onOpenRoom: () => void }) => (
  <section aria-label="اتاق مطالعه" className="flex flex-col gap-2.5">
    <StudyRoomEntryCard onOpen={onOpenRoom} />
    <HomeGameTiles onOpenRoom={onOpenRoom} />
  </section>
)
