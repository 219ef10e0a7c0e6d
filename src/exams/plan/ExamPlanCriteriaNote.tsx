/*
 * Folds out a list of the points a plan takes into account, each with an icon, a title and a line
 * of text. The open state is local; the rows come from `criteriaItems`, which turns the criteria
 * into what is shown.
 */
import { useId, useState } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { criteriaItems, type ExamPlanCriteria } from './planCriteria'

/** Tells on request what the tutor's plans are based on. */
export function ExamPlanCriteriaNote({ criteria }: { criteria: ExamPlanCriteria }) {
  // The list is mounted only while this is true, so the rows are not worked out for a closed note.
  const [isOpen, setOpen] = useState(false)
  // Links the button to its list through `aria-controls`. A fixed id would clash as soon as two
  // notes stood on one page.
  const listId = useId()
  // Rows are keyed by their title, so two items of one note must not share a title.
  return (
    <div>
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={listId}
        onClick={() => setOpen(!isOpen)}
        className="flex min-h-9 items-center gap-1.5 font-bold text-[12.5px] text-mut"
      >
        <Icon name="info" size={15} />
        dazo بر چه اساسی برات می‌چینه؟
        <Icon
          name="chev"
          size={14}
          className={mergeClassNames('transition-[rotate] duration-200', isOpen && 'rotate-180')}
        />
      </button>
      {isOpen && (
        <ul id={listId} className="flex flex-col gap-2.5 pt-1.5 pb-1">
          {criteriaItems(criteria).map(({ icon, title, line, isWarning }) => (
            <li key={title} className="flex items-start gap-2.5">
              <span
                className={mergeClassNames(
                  'grid size-8 shrink-0 place-items-center rounded-vm-sm',
                  isWarning ? 'bg-ember-quiet text-ember-text' : 'bg-brand-quiet text-brand-text',
                )}
              >
                <Icon name={icon} size={16} />
              </span>
              <p className="text-[12px] text-mut leading-relaxed">
                <strong className="block font-extrabold text-[12.5px] text-ink">{title}</strong>
                {line}
              </p>
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}
