/*
 * Shows the way back, the title with a line about the room, and at the end either a few portraits
 * or a badge. The status of the board decides between the two, as the numbers and people are shown
 * only while the last answer is good. Without that, the line and the badge speak of the connection
 * instead.
 */
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { toPersianDigits } from '@/core/format/persian'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import type { BoardEntry } from '../../data/records/room'
import { LiveDot } from '../shared/LiveDot'
import { rowButtonProps } from '../shared/rowButtonProps'
import type { BoardStatus } from './boardStatus'

interface RoomHeaderProps {
  status: BoardStatus
  /** How many others are studying now. */
  here: number
  /** How many students, this one included, have studied today. */
  studied: number
  /** Those of the others who are studying now that have been loaded. */
  peopleHere: readonly BoardEntry[]
  onBack: () => void
  /**
   * Called with the person whose portrait is tapped.
   */
  onOpen: (person: BoardEntry) => void
}

/**
 * At most three portraits are drawn, in the order given. They overlap, and the falling zIndex of
 * 3, 2, 1 lays each over the one after it. The count in the line comes from here, so it can be
 * larger than the number of portraits.
 */
export const RoomHeader = ({ status, here, studied, peopleHere, onBack, onOpen }: RoomHeaderProps) => (
  <header className="flex items-center gap-3">
    <IconButton label="بازگشت به تایمر" onClick={onBack}>
      <Icon name="back" />
    </IconButton>
    <div className="min-w-0 flex-1">
      <h1 className="truncate font-black text-[18px] text-ink">اتاق مطالعه</h1>
      <p className="flex items-center gap-1.5 text-[12px] text-mut">
        {status === 'ok' && here > 0 && <LiveDot />}
        <span className="truncate">{statusLine(status, here, studied)}</span>
      </p>
    </div>
    {status === 'ok' ? (
      <div className="flex shrink-0 items-center">
        {peopleHere.slice(0, 3).map((person, index) => (
          <span
            key={person.presence_id}
            {...rowButtonProps(() => onOpen(person), `میز ${person.first_name}`, person.presence_id)}
            className="relative -ms-2 rounded-full first:ms-0"
            style={{ zIndex: 3 - index }}
          >
            <AvatarPortrait config={person.avatar} size={28} animated={false} className="rounded-full ring-2 ring-bg" />
          </span>
        ))}
      </div>
    ) : (
      <Badge>{status === 'loading' ? 'در حال وصل' : 'قطع'}</Badge>
    )}
  </header>
)

/**
 * The order of the cases matters: "lost" and "failed" both end at the second one, so old numbers
 * aren't told as current. People studying now come before the day's total, which is told when here
 * is 0.
 */
function statusLine(status: BoardStatus, here: number, studied: number) {
  if (status === 'loading') return 'در حال دیدن اتاق…'
  if (status !== 'ok') return 'به اتاق وصل نیستیم'
  if (here > 0) return `${toPersianDigits(here)} نفر همین الان کنارت می‌خونن`
  return studied > 0 ? `امروز ${toPersianDigits(studied)} نفر درس خوندن` : 'امروز هنوز کسی شروع نکرده'
}
