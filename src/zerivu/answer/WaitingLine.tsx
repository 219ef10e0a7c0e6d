import { m } from '@/ui/motion/m'
import { StepMark } from './chrome/StepMark'

/** Shown from the question until the first sign of its answer. */
export function WaitingLine({ fadeIn = false }: { fadeIn?: boolean }) {
  return (
    <m.p
      initial={fadeIn && { opacity: 0 }}
      animate={{ opacity: 1 }}
      className="flex items-center gap-2.5 py-1 text-[14px] text-mut"
    >
      <StepMark status="active" data-spark-wait="" />
      سؤالت رسید؛ یک لحظه…
    </m.p>
  )
}
