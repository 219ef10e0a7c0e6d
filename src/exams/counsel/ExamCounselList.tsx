/*
 * Shows the student's exams within the tutor's counsel, or an invitation when there are none. Two
 * queries feed it: the student's exams and, once that list proves empty, the programmes to pick
 * from. In `inline` use, taps become texts for the tutor through `onAsk`; in `pick` use, a tap
 * reports the programme's id through `onSelect`. The invitation and the button for another exam
 * open the same wizard sheet, whose mode is held in local state.
 */
import { useState } from 'react'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { trackEvent } from '@/core/telemetry/telemetry'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { useExamPrograms, useMyExams } from '../data/examQueries'
import { canAddExam, examsToPrepare } from '../followedExams'
import { ExamWizardSheet } from '../wizard/ExamWizardSheet'
import type { ExamWizardMode } from '../wizard/wizardState'
import { planForAllExams, planForExam } from './counselTexts'
import { ExamCounselInvite } from './ExamCounselInvite'
import { ExamCounselRow } from './ExamCounselRow'

interface ExamCounselListProps {
  /** `inline` asks the tutor for plans. `pick` chooses the exam that the counsel is about. */
  variant?: 'inline' | 'pick'
  /**
   * Ignored in the `pick` variant. Without it, nothing that asks for a plan is offered.
   */
  onAsk?: (text: string) => void
  /** The id of the chosen exam's programme. */
  selected?: string | null
  onSelect?: (programId: string) => void
  /** The lowest z-index for the sheet in which an exam is added. */
  layer?: number
}

/** The student's exams in the tutor's counsel, or an invitation to pick one. */
export function ExamCounselList(props: ExamCounselListProps) {
  const { variant = 'inline', onAsk, selected = null, onSelect, layer } = props
  const isOn = useFeatureFlag('exam_prep')
  const { data: list } = useMyExams(isOn)
  // While the list is loading its length is undefined, not 0, so the programmes aren't requested
  // before the list is known to be empty.
  const programs = useExamPrograms(isOn && list?.exams.length === 0).data ?? []
  // Null while the wizard is closed.
  const [wizard, setWizard] = useState<ExamWizardMode | null>(null)
  const fitting = programs.filter(({ fits }) => fits)
  // Has to stay below the hooks, which React needs called in the same order at each render.
  if (!isOn || !list) return null
  const { exams, max, maxCustom } = list
  // A wizard that is open stays open, also when the list behind it becomes empty.
  if (!exams.length && !fitting.length && !wizard) return null

  const toPrepare = examsToPrepare(exams)
  const isPick = variant === 'pick'
  // Undefined here takes away both the action in the rows and the button for all exams together.
  const ask = isPick ? undefined : onAsk

  function add() {
    trackEvent('exam_picker_open')
    setWizard({ kind: 'add' })
  }

  // Shared by the action of one exam and the button for all, so both are tracked alike.
  function askFor(text: string) {
    trackEvent('exam_counsel')
    ask?.(text)
  }

  return (
    <>
      {exams.length > 0 ? (
        <section className="rounded-vm-xl bg-surf px-3.5 pt-3 pb-1.5 inset-ring inset-ring-line">
          <header className="flex min-h-8 items-center justify-between gap-2">
            <h3 className="font-extrabold text-[13.5px] text-ink">{isPick ? 'آزمون آزمایشی' : 'آزمون‌هات'}</h3>
            {canAddExam(exams, max, maxCustom) && (
              <Button
                variant="ghost"
                size="xs"
                className="-me-2 text-brand-text"
                icon={<Icon name="plus" size={13} strokeWidth={2.6} />}
                onClick={add}
              >
                آزمون دیگه
              </Button>
            )}
          </header>
          <div className="divide-y divide-line">
            {exams.map(exam => {
              const { id } = exam.program
              // An exam that isn't among those to prepare for is still listed, but gets no action
              // for a plan.
              const planned = toPrepare.find(({ program }) => program.id === id)
              return (
                <ExamCounselRow
                  key={id}
                  exam={planned ?? exam}
                  chosen={isPick && id === selected}
                  onTap={isPick ? () => onSelect?.(id) : undefined}
                  action={ask && planned && (() => askFor(planForExam(planned)))}
                />
              )
            })}
          </div>
          {ask && toPrepare.length > 1 && (
            <Button
              variant="tonal"
              size="sm"
              block
              isFinal
              className="mt-1 mb-2"
              icon={<SparkIcon size={13} />}
              onClick={() => askFor(planForAllExams(toPrepare))}
            >
              برای همه‌شون با هم بچین
            </Button>
          )}
        </section>
      ) : (
        fitting.length > 0 && <ExamCounselInvite logos={fitting} onPick={add} />
      )}
      <ExamWizardSheet mode={wizard} layer={layer} onClose={() => setWizard(null)} />
    </>
  )
}
