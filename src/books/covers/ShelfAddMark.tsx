import { mergeClassNames } from '@/ui/mergeClassNames'
import { StudyIcon } from './icons/StudyIcon'
import css from './shelfMotion.module.css'

/** A small book with a plus, or with a check once it is chosen. */
export function ShelfAddMark({ on, size = 16, className }: { on: boolean; size?: number; className?: string }) {
  return (
    <span key={String(on)} className={mergeClassNames('inline-flex', css.pop, className)}>
      <StudyIcon name={on ? 'bookCheck' : 'bookPlus'} size={size} />
    </span>
  )
}
