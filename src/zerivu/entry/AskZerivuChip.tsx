/*
 * Draws a small pill button with a spark and a short label, and passes the click straight to its
 * caller. An absolutely placed pseudo-element reaches past the edges, so the area that takes a tap
 * is larger than the visible chip.
 */
import { SparkIcon } from '@/ui/brand/SparkIcon'

interface AskZerivuChipProps {
  label?: string
  onClick: () => void
}

/** Asks the tutor about the one thing that it stands beside. */
export const AskZerivuChip = ({ label = 'از dazo بپرس', onClick }: AskZerivuChipProps) => (
  <button
    type="button"
    onClick={onClick}
    className="press-97 relative inline-flex h-8 shrink-0 items-center gap-1.5 rounded-full bg-ember-quiet ps-1 pe-3 font-extrabold text-[12px] text-ember-text inset-ring inset-ring-ember/25 after:absolute after:-inset-1.5"
  >
    <span className="grid size-6 place-items-center rounded-full bg-grad-ember text-on-brand">
      <SparkIcon size={15} />
    </span>
    <span className="label-middle">{label}</span>
  </button>
)
