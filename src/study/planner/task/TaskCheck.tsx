/*
 * Draws the round tick button of a task from flags that the caller passes in, and keeps no state
 * of its own. The spoken name tells what a tap would do, so it changes with `done`. A done task
 * gets a filled circle whatever `late` says, since `late` colours just the ring of an open one.
 */
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './TaskCard.module.css'

interface TaskCheckProps {
  done: boolean
  late: boolean
  celebrating: boolean
  onClick: () => void
}

/**
 * `data-on` is set to undefined for an open task because React would write a false value out as
 * the text "false", and the attribute would still be there for a selector to match.
 */
export function TaskCheck({ done, late, celebrating, onClick }: TaskCheckProps) {
  return (
    <button
      type="button"
      aria-label={done ? 'باز کردن دوباره' : 'انجام شد'}
      onClick={onClick}
      className="grid size-11 shrink-0 place-items-center rounded-full"
    >
      <span
        className={mergeClassNames(
          'relative grid size-6.5 place-items-center rounded-full text-on-brand',
          done ? 'bg-brand' : ['inset-ring-2', late ? 'inset-ring-ember' : 'inset-ring-faint/70'],
        )}
      >
        {celebrating && <span className={css.burst} />}
        <span className={css.check} data-on={done || undefined}>
          <Icon name="check" size={15} strokeWidth={3.2} />
        </span>
      </span>
    </button>
  )
}
