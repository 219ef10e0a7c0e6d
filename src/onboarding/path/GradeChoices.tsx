/*
 * Shows the grades of the chosen level as tiles, each with the number of books that can be opened
 * for it, and the summary of the path below. A press reports only the grade id; the tile is marked
 * once the draft comes back with it.
 */
import { canOpenBook } from '@/books/status/bookStatus'
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { findLevel } from '../educationPath'
import { placementForGrade } from '../placement'
import { useOnboardingBooks } from '../useOnboardingBooks'
import { choiceLook } from './choiceLooks'
import { PathSummary } from './PathSummary'
import type { PathChoicesProps } from './pathChoices'

export function GradeChoices({ catalog, draft, onChoose }: PathChoicesProps) {
  const { isLoading, failed, forPlacement } = useOnboardingBooks()
  // Each tile is counted with its own grade id on top of the path so far, so the numbers stand
  // before a grade is chosen.
  const booksText = (gradeId: number) => {
    if (isLoading || failed) return '…'
    // Books that can't be opened yet are left out: 9 books with 7 open ones give «۷ کتاب».
    const { length } = forPlacement(placementForGrade(catalog, draft, gradeId)).filter(canOpenBook)
    return length ? `${toPersianDigits(length)} کتاب` : 'به‌زودی'
  }
  // If the level is not found, the grid stays empty.
  return (
    <div className="flex flex-col gap-4">
      <div className="grid grid-cols-3 gap-2.5">
        {findLevel(catalog, draft.levelId)?.grades.map(({ id, number, display_name }) => {
          const on = id === draft.gradeId
          return (
            <button
              key={id}
              type="button"
              aria-pressed={on}
              onClick={() => onChoose({ gradeId: id })}
              className={mergeClassNames(
                'press-98 flex flex-col items-center rounded-[20px] px-1 pt-3 pb-3.5',
                choiceLook(on),
              )}
            >
              <span className={mergeClassNames('text-[34px] leading-12 font-black', on && 'text-brand-text')}>
                {toPersianDigits(number)}
              </span>
              <span className="text-[14px] leading-6 font-extrabold">{display_name}</span>
              <span className="text-[12px] leading-5 text-mut">{booksText(id)}</span>
            </button>
          )
        })}
      </div>
      <PathSummary catalog={catalog} draft={draft} />
    </div>
  )
}
