import { toPersianDigits } from '@/core/format/persian'
import { ChallengeToDuelButton } from '@/duel/entry/ChallengeToDuelButton'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { presenceStateLabel, todaySecondsNow } from '../data/roomPeople'
import { DeskCover } from '../shared/DeskCover'
import { LazyDeskScene } from '../shared/LazyDeskScene'
import { MinutesLabel } from '../shared/MinutesLabel'
import { StateDot } from '../shared/StateDot'
import type { PeopleHereProps } from './PeopleHereStrip'

interface PeopleHereSheetProps extends PeopleHereProps {
  open: boolean
  onClose: () => void
}

/** Everyone who is studying now. */
export function PeopleHereSheet({ open, onClose, here, ...list }: PeopleHereSheetProps) {
  return (
    <StudyDrawer open={open} onOpenChange={isOpen => isOpen || onClose()} title="الان کنارت" topOffset={38}>
      <SheetHeader
        title="الان کنارت"
        subtitle={`${toPersianDigits(here)} نفر الان سر میزن • بزن رو هر کدوم تا کارتش باز شه`}
        onClose={onClose}
      />
      <ScrollColumn>
        <PeopleGrid {...list} onClose={onClose} />
      </ScrollColumn>
    </StudyDrawer>
  )
}

const PeopleGrid = ({ items, serverTime, now, onOpen, onClose }: Omit<PeopleHereSheetProps, 'open' | 'here'>) => (
  <div className="grid grid-cols-2 gap-2.5 @medium/app:grid-cols-3">
    {items.map(person => (
      <div
        key={person.presence_id}
        data-presence-id={person.presence_id}
        className="press-98 relative min-w-0 overflow-hidden rounded-vm-lg bg-raised inset-ring inset-ring-line"
      >
        <LazyDeskScene avatar={person.avatar} activity={person.activity} spread={60} />
        <DeskCover
          label={`میز ${person.first_name}`}
          onOpen={() => {
            onClose()
            onOpen(person)
          }}
        />
        <div className="flex items-center gap-1 p-2">
          <div className="min-w-0 flex-1">
            <p className="truncate font-bold text-[13px] text-ink">{person.first_name}</p>
            {/* On a small phone the time goes to a line of its own. */}
            <p className="flex flex-wrap items-center gap-x-1 whitespace-nowrap text-[11px] text-mut">
              <StateDot person={person} />
              {presenceStateLabel(person)}
              <span>
                • <MinutesLabel seconds={todaySecondsNow(person, serverTime, now)} />
              </span>
            </p>
          </div>
          <ChallengeToDuelButton
            round
            presenceId={person.presence_id}
            firstName={person.first_name}
            avatar={person.avatar}
            className="relative"
          />
        </div>
      </div>
    ))}
  </div>
)
