import { toPersianDigits } from '@/core/format/persian'
import { afterDrawerBack } from '@/core/history/drawerHistory'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { Badge } from '@/ui/surfaces/Badge'
import { Card } from '@/ui/surfaces/Card'
import { ListRow } from '@/ui/surfaces/ListRow'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { showToast } from '@/ui/toast/toast'
import type { GuideScreen } from './guideRecords'
import { type GuideTour, tourGift, tourMarkKey, tourNeed } from './guideRecords'
import { startTour } from './tour/tourEngine'
import { tourScreenLabels, tourScreenOrder } from './tourScreens'
import { useGuideMark, useGuideTours } from './useGuides'
import { queueTour } from './useScreenTour'

interface GuidesHubProps {
  open: boolean
  /** The screen that opened the sheet. */
  current: GuideScreen
  onClose: () => void
  /** Navigates to a screen. Returns false when the screen can't be opened. */
  onOpenScreen?: (screen: GuideScreen) => boolean
}

/** The sheet that lists all guides. Choosing one opens its screen and starts its tour. */
export function GuidesHub({ open, current, onClose, onOpenScreen }: GuidesHubProps) {
  const place = ({ screen }: GuideTour) => (screen === current ? -1 : tourScreenOrder.indexOf(screen))
  const tours = useGuideTours().toSorted((a, b) => place(a) - place(b))
  const [first] = tours
  const own = first?.screen === current ? first : undefined

  const choose = (tour: GuideTour) => {
    onClose()
    if (tour.screen === current) {
      afterDrawerBack(() => startTour(tour, { mode: 'replay', force: true }))
      return
    }
    queueTour(tour.id)
    const tellWhere = () => showToast(`${tourScreenLabels[tour.screen]} رو باز کنی، این راهنما رو نشونت می‌دم.`)
    if (!onOpenScreen) tellWhere()
    else
      afterDrawerBack(() => {
        if (!onOpenScreen(tour.screen)) tellWhere()
      })
  }

  return (
    <StudyDrawer open={open} onOpenChange={isOpen => !isOpen && onClose()} title="راهنمای ولمور">
      <SheetHeader
        title="راهنمای ولمور"
        subtitle="هر کدوم رو بزنی، می‌برمت همونجا و قدم‌به‌قدم نشونت می‌دم."
        onClose={onClose}
      />
      <div className="min-h-0 overflow-y-auto px-4.5 pb-6">
        {own && <OwnTour tour={own} onChoose={() => choose(own)} />}
        <SectionHeading>همهٔ راهنماها</SectionHeading>
        {tours.map(tour => (
          <TourRow key={tour.id} tour={tour} onChoose={() => choose(tour)} />
        ))}
      </div>
    </StudyDrawer>
  )
}

const TourTile = ({ icon }: { icon: IconName }) => (
  <span className="grid size-10 shrink-0 place-items-center rounded-vm-md bg-brand-quiet text-brand-text">
    <Icon name={icon} size={20} />
  </span>
)

/** The tour of the screen that the student came from. */
function OwnTour({ tour, onChoose }: { tour: GuideTour; onChoose: () => void }) {
  const gift = tourGift(tour)
  return (
    <Card tone="brand" className="mb-5 flex flex-col gap-3">
      <div className="flex items-center gap-3">
        <TourTile icon={tour.icon} />
        <div className="min-w-0 flex-1">
          <p className="font-bold text-[11.5px] text-brand-text">راهنمای این صفحه</p>
          <p className="truncate font-black text-[15px] text-ink">{tour.title}</p>
          <p className="truncate text-[12px] text-mut">{tour.summary}</p>
        </div>
      </div>
      <div className="flex items-center justify-end gap-3">
        {gift && (
          <p className="flex flex-1 items-center gap-1.5 font-bold text-[12px] text-gold-text">
            <AfarinCoin size={18} />
            تا آخر ببینی، {toPersianDigits(gift)} آفرین هدیه
          </p>
        )}
        <Button size="sm" onClick={onChoose}>
          نشونم بده
        </Button>
      </div>
    </Card>
  )
}

function TourRow({ tour, onChoose }: { tour: GuideTour; onChoose: () => void }) {
  return (
    <ListRow
      leading={<TourTile icon={tour.icon} />}
      title={tour.title}
      subtitle={tour.summary}
      trailing={<TourBadge tour={tour} />}
      onClick={onChoose}
    />
  )
}

function TourBadge({ tour }: { tour: GuideTour }) {
  const need = tourNeed(tour, useGuideMark(tourMarkKey(tour.id)))
  const gift = tourGift(tour)
  if (gift) {
    return (
      <Badge tone="gold" icon={<AfarinCoin size={13} />}>
        <span dir="ltr">+{toPersianDigits(gift)}</span>
      </Badge>
    )
  }
  if (need) return need.mode === 'new' ? <Badge tone="brand">تازه</Badge> : <Badge tone="info">ندیدی</Badge>
  return <Badge icon={<Icon name="check" size={11} strokeWidth={3} />}>دیدی</Badge>
}
