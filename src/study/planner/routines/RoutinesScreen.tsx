import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { everyDayMask } from '../../data/days/calendar'
import { useStudyStore } from '../../data/store/studyStore'
import { AwaitedPlan } from '../AwaitedPlan'
import type { PlannerData } from '../data/usePlannerData'
import { usePlanner } from '../plannerContext'
import { routineOrder } from '../plannerTime'
import { SubScreenHeader } from '../SubScreenHeader'
import { RoutineCard } from './RoutineCard'

export function RoutinesScreen({ data: { today, awaited } }: { data: PlannerData }) {
  const { setMode, openEditor } = usePlanner()
  const routines = useStudyStore(state => state.routines)
  const active = routines.filter(routine => routine.is_active).length
  return (
    <>
      <SubScreenHeader
        title="روتین‌ها"
        line={
          active
            ? `${toPersianDigits(active)} روتین فعال؛ روزهاشون خودشون توی برنامه میان`
            : 'کارهایی که هر هفته تکرار می‌شن'
        }
        onBack={() => setMode('days')}
      />
      {routines.toSorted(routineOrder).map(routine => (
        <RoutineCard key={routine.id} routine={routine} onEdit={() => openEditor({ routine })} />
      ))}
      {routines.length === 0 &&
        (awaited ? (
          <AwaitedPlan state={awaited} />
        ) : (
          <NoRoutines onNew={() => openEditor({ prefill: { day: today, repeat: everyDayMask } })} />
        ))}
    </>
  )
}

const NoRoutines = ({ onNew }: { onNew: () => void }) => (
  <Card pad="none">
    <EmptyState
      visual={
        <span className="grid size-14 place-items-center rounded-vm-lg bg-brand-quiet text-brand-text">
          <Icon name="repeat" size={26} />
        </span>
      }
      title="کارهای تکراری رو یه بار بچین"
      body="مثلاً «هر شب ۳۰ لغت» یا «شنبه و دوشنبه ۴۰ تست زیست». هر روزش خودش تو برنامه می‌آد."
      action={
        <Button pill icon={<Icon name="plus" size={17} strokeWidth={2.4} />} onClick={onNew}>
          روتین تازه
        </Button>
      }
    />
  </Card>
)
