/*
 * Draws a grid of buttons for the school stages that hold at least one entry of `grades`.
 * `stagesWithGrades` groups the grades by stage, and `stageCounts` turns a group into one line of
 * totals. The section keeps no state of its own: a press hands the stage's key to `onOpen`, and
 * the caller acts on it.
 */
import { countLabel, joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { GradeKey } from '../libraryTab'
import { type GradeInfo, isInStage, type StageKey, stagesWithGrades } from './grades'

interface OtherStagesSectionProps {
  grades: readonly GradeInfo[]
  /**
   * May be 'other', which belongs to no stage; then no button is marked as the current place.
   */
  current: GradeKey
  onOpen: (stage: StageKey) => void
}

/**
 * Takes the grades of a single stage, so two grades with 4 and 3 books give a total of 7.
 */
function stageCounts(grades: readonly GradeInfo[]) {
  const sum = (field: 'books' | 'handouts') => grades.reduce((total, info) => total + info[field], 0)
  return joinParts([`${toPersianDigits(sum('books'))} کتاب`, countLabel(sum('handouts'), 'جزوه')])
}

export function OtherStagesSection({ grades, current, onOpen }: OtherStagesSectionProps) {
  const stages = stagesWithGrades(grades)
  // Also the case when 'other' is the sole entry, so the heading never stands above an empty grid.
  if (!stages.length) return null
  return (
    <section className="mt-2 border-line border-t pt-5">
      <h2 className="font-black text-[16px] text-ink">پایه‌های دیگه هم داریم</h2>
      <p className="text-[12px] text-faint">برای مرور پارسال، سال بعد، یا خواهر و برادر کوچک‌تر</p>
      <div className="mt-3.5 grid grid-cols-3 gap-2.5">
        {stages.map(stage => {
          // The current stage stays in the grid and can still be pressed; a ring and different
          // words set it apart.
          const isHere = isInStage(current, stage.key)
          return (
            <button
              key={stage.key}
              type="button"
              onClick={() => onOpen(stage.key)}
              className={mergeClassNames(
                'press-97 flex flex-col items-start rounded-vm-lg bg-surf p-3 text-start shadow-vm-card',
                isHere && 'inset-ring-[1.5px] inset-ring-brand-mark',
              )}
            >
              <span className="font-black text-[18px] text-ink">{toPersianDigits(`${stage.from}–${stage.to}`)}</span>
              <span className="font-extrabold text-[12.5px] text-mut">{stage.label}</span>
              <span className="mb-2 text-[10.5px] text-faint">{stageCounts(stage.grades)}</span>
              <span className="mt-auto flex items-center gap-0.5 font-extrabold text-[11.5px] text-brand-text">
                {isHere ? 'اینجایی' : 'ببین'}
                {!isHere && <Icon name="fwd" size={12} strokeWidth={2.6} />}
              </span>
            </button>
          )
        })}
      </div>
    </section>
  )
}
