import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { roomPeopleSummary } from '../data/roomPeople'
import type { PresenceView } from '../presence/usePresence'
import { MoreFaces } from '../shared/MoreFaces'
import { StackedAvatar } from '../shared/StackedAvatar'

const shownFaces = 5

/** The others who study now, or why nobody is shown. */
export function RoomFacesRow({ presence, onOpen }: { presence: PresenceView; onOpen: () => void }) {
  const { people, total, self, load } = presence
  const others = people.filter(({ is_self }) => !is_self)
  if (others.length === 0) {
    if (load === 'loading') return <RoomCardLoadingRow />
    return <RoomCardEmptyRow offline={load === 'offline'} self={self !== null} onOpen={onOpen} />
  }

  const shown = others.slice(0, shownFaces)
  const focusing = others.filter(({ activity }) => activity === 'focus').length
  return (
    <button
      type="button"
      aria-label="دیدن همه"
      onClick={onOpen}
      className="press-98 flex flex-wrap items-center gap-x-3 gap-y-1.5 text-start"
    >
      <span className="isolate flex shrink-0 items-center">
        {shown.map((person, place) => (
          <StackedAvatar key={person.presence_id} person={person} size={38} place={place} />
        ))}
        <MoreFaces count={total - (self ? 1 : 0) - shown.length} size={38} />
      </span>
      <RowTexts
        title={roomPeopleSummary(people, total)}
        line={focusing > 0 ? `${toPersianDigits(focusing)} نفر همین الان سر تمرکزن` : 'دارن یه نفس تازه می‌کنن'}
      />
    </button>
  )
}

const RowTexts = ({ title, line }: { title: string; line: string }) => (
  <span className="min-w-45 flex-1">
    <span className="block truncate font-bold text-[13px] text-ink">{title}</span>
    <span className="block truncate text-[11.5px] text-faint">{line}</span>
  </span>
)

const RoomCardLoadingRow = () => (
  <div aria-busy className="flex flex-wrap items-center gap-x-3 gap-y-1.5">
    <span className="flex">
      {[0, 1, 2].map(place => (
        <Skeleton key={place} rounded="full" className="-ms-2.5 size-9.5 first:ms-0" />
      ))}
    </span>
    {/* It is as wide as to stand under the faces wherever the names will. */}
    <span className="flex min-w-60 flex-1 flex-col gap-1.5">
      <Skeleton rounded="sm" className="h-3.5 w-32" />
      <Skeleton rounded="sm" className="h-3 w-24" />
    </span>
  </div>
)

interface RoomCardEmptyRowProps {
  offline: boolean
  /** The student studies, alone. */
  self: boolean
  onOpen: () => void
}

const RoomCardEmptyRow = ({ offline, self, onOpen }: RoomCardEmptyRowProps) => (
  <button
    type="button"
    aria-label="ورود به اتاق"
    onClick={onOpen}
    className="press-98 flex items-center gap-3 text-start"
  >
    <span aria-hidden className="flex shrink-0">
      {[0, 1, 2].map(index => (
        <EmptySeatMark key={index} index={index} />
      ))}
    </span>
    <RowTexts {...emptyTexts(offline, self)} />
  </button>
)

function emptyTexts(offline: boolean, self: boolean) {
  if (offline) return { title: 'به جمع وصل نیستی', line: 'مطالعه‌ات روی دستگاه ادامه داره.' }
  return self
    ? { title: 'فعلاً فقط تویی', line: 'هر کس تایمرش رو روشن کنه همینجا می‌بینیش.' }
    : { title: 'اتاق خلوته', line: 'با شروع تایمرت، اولین نفر اتاقی.' }
}

const EmptySeatMark = ({ index }: { index: number }) => (
  <span
    className={mergeClassNames(
      '-ms-2.5 grid size-9.5 place-items-center rounded-full border border-dashed first:ms-0',
      index === 0 ? 'z-10 border-brand-mark bg-brand-quiet text-brand-text' : 'border-line-strong bg-surf text-faint',
    )}
  >
    {index === 0 ? (
      <Icon name="plus" size={14} strokeWidth={2.6} />
    ) : (
      <span className="size-1 rounded-full bg-current" />
    )}
  </span>
)
