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
            {/* The time goes to a second line where it doesn't fit, and always on a small phone. Its dot is cut off there. */}
            <p className="overflow-x-clip whitespace-nowrap text-[11px] text-mut">
              <span className="-ms-2.5 flex flex-wrap">
                <span className="flex items-center gap-1 ps-2.5">
                  <StateDot person={person} />
                  {presenceStateLabel(person)}
                </span>
                <span className="@max-[375px]/app:basis-full">
                  <span className="inline-block w-2.5 text-center">•</span>
                  <MinutesLabel seconds={todaySecondsNow(person, serverTime, now)} />
                </span>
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
