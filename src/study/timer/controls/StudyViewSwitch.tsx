import { useEffect } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { activeTourTarget, onTourStep } from '@/ui/activity/coachTarget'
import { UnderlineTabs } from '@/ui/controls/UnderlineTabs'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { useStudyStore } from '../../data/store/studyStore'
import { setStudyView, useStudyView } from '../../shared/studyPageState'
import { useOpenTaskCount } from '../useOpenTaskCount'
import { MiniTimerClock } from './MiniTimerClock'

const tourTarget = 'study.switch'

/** A tour that points at the plan needs to see it. */
function followTour() {
  const show = (target: string | null) => {
    if (target === tourTarget) setStudyView('plan')
  }
  show(activeTourTarget())
  return onTourStep(show)
}

export function StudyViewSwitch() {
  const view = useStudyView()
  const isTimerOn = useStudyStore(state => state.timer.status !== 'idle')
  const { open } = useOpenTaskCount()
  useEffect(followTour, [])
  return (
    <UnderlineTabs
      value={view}
      onChange={next => {
        if (next === view) return
        trackEvent(`study_view_${next}`)
        setStudyView(next)
      }}
      tabs={[
        {
          value: 'plan',
          label: <Label icon="cal">برنامه</Label>,
          anchor: tourTarget,
          count: open > 0 ? toPersianDigits(open) : undefined,
        },
        {
          value: 'timer',
          label: <Label icon="timer">تایمر</Label>,
          anchor: 'study.timer',
          count: isTimerOn ? <MiniTimerClock /> : undefined,
        },
      ]}
    />
  )
}

const Label = ({ icon, children }: { icon: IconName; children: string }) => (
  <span className="flex items-center gap-1.5">
    <Icon name={icon} size={16} strokeWidth={2.2} />
    <span className="label-middle">{children}</span>
  </span>
)
