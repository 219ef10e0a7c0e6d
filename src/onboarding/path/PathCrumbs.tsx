/*
 * Draws the answers so far as a row of buttons; a press hands the step of that answer to onGo, and
 * the caller does the moving.
 */
import { Icon } from '@/ui/icons/Icon'
import type { PathCrumb, PathStep } from '../educationPath'

/** What was chosen so far; each choice can be changed. */
export function PathCrumbs({ crumbs, onGo }: { crumbs: PathCrumb[]; onGo: (step: PathStep) => void }) {
  // Without answers there is no empty navigation landmark for screen readers.
  if (!crumbs.length) return null
  // The key joins step and label, since a step alone need not be unique among the crumbs. Arrows
  // stand only between crumbs: three crumbs get two.
  return (
    <nav aria-label="مسیر تا اینجا" className="flex flex-wrap items-center gap-x-1 gap-y-2">
      {crumbs.map(({ step, label }, index) => (
        <span key={step + label} className="flex items-center gap-1">
          <button
            type="button"
            onClick={() => onGo(step)}
            className="press-96 relative h-8 rounded-full bg-raised px-3 text-[12.5px] font-bold text-mut inset-ring inset-ring-line after:absolute after:-inset-y-1.5 after:inset-x-0 hover:bg-hover hover:text-ink"
          >
            <span className="label-middle">{label}</span>
          </button>
          {index < crumbs.length - 1 && (
            <Icon name="chev" size={12} strokeWidth={2.6} className="rotate-90 text-faint" />
          )}
        </span>
      ))}
    </nav>
  )
}
