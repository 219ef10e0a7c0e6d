/*
 * Renders the student's exams as tabs, followed by a button for adding another while canAddExam
 * permits it. The parent decides through current which exam is shown, and a tap only reports a
 * programme's id. On mount the strip scrolls so that the selected tab comes to the middle.
 */
import { useLayoutEffect, useRef } from 'react'
import { moveTabFocus } from '@/ui/controls/tabKeys'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { MyExam, MyExamList } from '../data/examRecords'
import { examDaysLeftLabel, noSittingLabel } from '../examLabels'
import { canAddExam, nextExamSitting } from '../followedExams'
import { ProgramLogo } from '../ProgramLogo'
import { sittingToPrepare } from './sittingView'

interface ExamSwitcherProps {
  list: MyExamList
  /** The id of the shown exam's programme. */
  current: string
  onSwitch: (programId: string) => void
  onAdd: () => void
}

/**
 * Shared by the tabs and the add button, so that both have the same height and spacing.
 */
const tabLook = 'press-97 flex h-14 shrink-0 items-center gap-2.5 rounded-vm-lg px-3 text-start'

export function ExamSwitcher({ list: { exams, max, maxCustom }, current, onSwitch, onAdd }: ExamSwitcherProps) {
  // Belongs to the outer div, not the tablist, because the add button scrolls along with the tabs.
  // React sets it before the layout effect runs, so the assertion there holds.
  const strip = useRef<HTMLDivElement>(null)
  // Each exam mounts the strip anew, so it has to be scrolled back to the tab that was tapped.
  useLayoutEffect(() => centreSideways(strip.current!, '[aria-selected=true]'), [])
  return (
    <div ref={strip} className="-mx-4.5 swipe-row gap-2 px-4.5 py-1">
      <div
        role="tablist"
        aria-label="آزمون‌های من"
        onKeyDown={moveTabFocus}
        className="flex shrink-0 gap-2 pointer-fine:shrink pointer-fine:flex-wrap"
      >
        {exams.map(exam => {
          const { program } = exam
          const isShown = program.id === current
          return (
            <button
              key={program.id}
              type="button"
              role="tab"
              aria-selected={isShown}
              onClick={() => onSwitch(program.id)}
              className={mergeClassNames(
                tabLook,
                isShown ? 'bg-surf inset-ring-[1.5px] inset-ring-brand-mark' : 'bg-surf inset-ring inset-ring-line',
              )}
            >
              <ProgramLogo program={program} size={30} round />
              <span>
                {/* All of a student's school exams have the same organiser. */}
                <span className="block max-w-36 truncate font-extrabold text-[13px] text-ink">
                  {program.custom ? program.title : program.provider}
                </span>
                <NextLine exam={exam} />
              </span>
            </button>
          )
        })}
      </div>
      {canAddExam(exams, max, maxCustom) && (
        <button
          type="button"
          onClick={onAdd}
          className={mergeClassNames(
            tabLook,
            'font-extrabold text-[12.5px] text-mut inset-ring inset-ring-line-strong',
          )}
        >
          <Icon name="plus" size={15} strokeWidth={2.4} />
          آزمون دیگه
        </button>
      )}
    </div>
  )
}

/** `scrollIntoView` would also scroll the frames around the strip. */
function centreSideways(strip: HTMLElement, selector: string) {
  // Both boxes are measured from the viewport, so the distance between their centres is how far to
  // scroll. An item at 300 with a width of 100 has its centre at 350. In a frame from 0 to 400 the
  // centre is 200, so the strip moves by 150. The browser stops at the ends of the strip, and
  // without a match nothing moves.
  const item = strip.querySelector(selector)?.getBoundingClientRect()
  const frame = strip.getBoundingClientRect()
  if (item) strip.scrollLeft += item.left + item.width / 2 - (frame.left + frame.width / 2)
}

function NextLine({ exam }: { exam: MyExam }) {
  // Has to come first, because sittingToPrepare passes over today's sitting and the line would
  // name a later one.
  if (nextExamSitting(exam)?.days_left === 0) {
    return <span className="block text-[11px] text-ember-text">امروز آزمون بود</span>
  }
  const sitting = sittingToPrepare(exam)
  return (
    <span className="block text-[11px] text-mut">
      {sitting ? `بعدی: ${examDaysLeftLabel(sitting)}` : noSittingLabel(exam, 'بی‌تاریخ')}
    </span>
  )
}
