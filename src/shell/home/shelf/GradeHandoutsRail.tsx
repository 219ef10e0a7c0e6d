/*
 * Shows the handouts of one grade as a rail under a heading, whose action leads to all of them.
 */
import { gradeName } from '@/books/store/bookLookup'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import { HandoutTiles, type HandoutTilesProps } from './HandoutTiles'
import css from './shelfRail.module.css'

interface GradeHandoutsRailProps extends HandoutTilesProps {
  grade: number
  onSeeAll: () => void
}

/**
 * The remaining props are those of HandoutTiles and are passed on unchanged. An empty list would
 * leave the heading over an empty rail, so the caller has to check for handouts first, as
 * HomeRails does.
 */
export function GradeHandoutsRail({ grade, onSeeAll, ...tiles }: GradeHandoutsRailProps) {
  const title = `جزوه‌های پایهٔ ${gradeName(grade)}`
  return (
    <section aria-label={title}>
      <SectionHeading action="همه" onAction={onSeeAll}>
        {title}
      </SectionHeading>
      <p className="ps-5 text-[12px] text-faint">متن و شکل‌های کتاب، همراه تست با پاسخ فوری</p>
      <div className={css.rail}>
        <HandoutTiles {...tiles} />
      </div>
    </section>
  )
}
