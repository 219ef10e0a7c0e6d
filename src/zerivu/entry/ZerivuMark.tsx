/*
 * Draws a decorative badge that is hidden from screen readers. The glow is absolutely placed and
 * wider than the badge, so it takes no room in the layout.
 */
import { SparkIcon } from '@/ui/brand/SparkIcon'

/** The tutor's mark: a spark in a glowing bubble. */
export function ZerivuMark() {
  return (
    <span aria-hidden className="relative grid size-7 shrink-0 place-items-center self-center">
      <span className="absolute -inset-1.5 bg-radial-[closest-side] from-ember/40 to-transparent" />
      <span className="relative grid size-full place-items-center rounded-full bg-grad-ember text-on-brand">
        <SparkIcon size={17} />
      </span>
    </span>
  )
}
