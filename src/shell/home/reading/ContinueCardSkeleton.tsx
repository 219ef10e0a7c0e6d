/*
 * Draws a placeholder from the same panel, text and cover classes as HomeHeroCard, so the card
 * that replaces it lands in the same layout.
 */
import { Skeleton } from '@/ui/indicators/Skeleton'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import css from './hero.module.css'

/** The placeholder for the main card while it isn't known yet which book to show. */
export function ContinueCardSkeleton({ label }: { label?: string }) {
  // A label that is already known appears as the real heading and needn't change when the book
  // arrives; without one, a bar takes its place. The last bar stands where the card's pill will
  // be.
  return (
    <div aria-busy>
      {label ? <SectionHeading>{label}</SectionHeading> : <Skeleton rounded="full" className="my-1 h-4 w-28" />}
      <span className={css.panel}>
        <span className={css.texts}>
          <span className={css.bar} style={{ width: '80%', height: 20 }} />
          <span className={css.bar} style={{ width: '45%', height: 12 }} />
          <span className={css.bar} style={{ width: '100%', height: 8 }} />
          <span className={css.bar} style={{ width: 128, height: 40 }} />
        </span>
        <span className={css.cover}>
          <span className={`${css.book} ${css.coverPlace}`} />
        </span>
      </span>
    </div>
  )
}
