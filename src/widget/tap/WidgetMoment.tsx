import { useEffect, useEffectEvent } from 'react'
import { useReducedMotion } from '@/ui/env/signals'
import { AnimatePresence, m } from '@/ui/motion/m'
import { fade, popIn } from '@/ui/motion/presets'
import { noWidgetNumbers } from '../template/fillTemplate'
import { useWidgetPreviewPage } from '../template/useWidgetPreviewPage'
import { WidgetPreview } from '../template/WidgetPreview'
import type { WidgetTapMoment } from './widgetTap'

const momentMs = 2600
const stillMomentMs = 1200
const previewScale = 1.2

interface WidgetMomentProps {
  moment: WidgetTapMoment | null
  /** Called with the design's link when the moment is over. */
  onDone: (link: string) => void
}

/** Greets a student who came by the widget with the picture that was tapped. */
export function WidgetMoment({ moment, onDone }: WidgetMomentProps) {
  const still = useReducedMotion()
  const page = useWidgetPreviewPage(moment?.design ?? null, moment?.vars ?? noWidgetNumbers, still)
  return (
    <AnimatePresence>
      {moment && page && (
        <OpenMoment
          key={moment.design.id}
          title={moment.design.title}
          page={page}
          lengthMs={still ? stillMomentMs : momentMs}
          onDone={() => onDone(moment.design.link)}
        />
      )}
    </AnimatePresence>
  )
}

interface OpenMomentProps {
  title: string
  page: string
  lengthMs: number
  onDone: () => void
}

function OpenMoment({ title, page, lengthMs, onDone }: OpenMomentProps) {
  const finish = useEffectEvent(onDone)
  useEffect(() => {
    const timer = setTimeout(() => finish(), lengthMs)
    return () => clearTimeout(timer)
  }, [lengthMs])
  return (
    <m.button
      type="button"
      aria-label="ادامه"
      variants={fade}
      initial="hidden"
      animate="show"
      exit="exit"
      onClick={onDone}
      className="absolute inset-0 z-90 grid place-items-center bg-(--study-scrim)"
    >
      <m.span variants={popIn} className="relative block size-84">
        <WidgetPreview page={page} title={title} scale={previewScale} />
      </m.span>
    </m.button>
  )
}
