import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { useStudyStore } from '../../data/store/studyStore'
import { cardButtonLook } from '../CardHead'
import { usePlanner } from '../plannerContext'
import { archivedTasks } from '../sheets/archivedTasks'

interface PlannerLinksProps {
  weekMinutes: number
  /** False while tasks may still come from the server. */
  isKnown: boolean
}

/** The links at the foot of every day. */
export function PlannerLinks({ weekMinutes, isKnown }: PlannerLinksProps) {
  const { setMode, openSheet } = usePlanner()
  const routines = useStudyStore(state => state.routines).filter(routine => routine.is_active).length
  const archived = archivedTasks(useStudyStore(state => state.tasks)).length

  function open(place: 'week' | 'routines' | 'archive') {
    trackEvent(`planner_${place}_open`)
    if (place === 'archive') openSheet(place)
    else setMode(place)
  }

  return (
    <div className="grid grid-cols-2 gap-2">
      <PlannerLinkTile
        icon="chart"
        title="مرور هفته"
        line={weekMinutes > 0 ? `این هفته ${formatMinutesLong(weekMinutes)}` : 'چقدر خوندی، چی جا موند'}
        onClick={() => open('week')}
      />
      <PlannerLinkTile
        icon="repeat"
        title="روتین‌ها"
        line={routines > 0 ? `${toPersianDigits(routines)} روتین فعال` : 'کارهای تکراری هفته'}
        onClick={() => open('routines')}
      />
      <button
        type="button"
        onClick={() => open('archive')}
        className={mergeClassNames(cardButtonLook, 'col-span-2 flex items-center gap-2 text-[11.5px] text-mut')}
      >
        <Icon name="archive" size={17} />
        <span className="flex-1 text-start font-extrabold text-[13.5px] text-ink">بایگانی</span>
        {archived > 0 ? `${toPersianDigits(archived)} کار کنار گذاشته` : isKnown && 'خالیه'}
        <Icon name="fwd" size={14} className="text-faint" />
      </button>
    </div>
  )
}

interface PlannerLinkTileProps {
  icon: IconName
  title: string
  line: string
  onClick: () => void
}

const PlannerLinkTile = ({ icon, title, line, onClick }: PlannerLinkTileProps) => (
  <button type="button" onClick={onClick} className={mergeClassNames(cardButtonLook, 'flex flex-col text-start')}>
    <span className="flex items-center gap-2 font-extrabold text-[13.5px] text-ink">
      <Icon name={icon} size={17} className="text-brand-text" />
      {title}
    </span>
    <span className="mt-1 text-[11.5px] text-mut">{line}</span>
  </button>
)
