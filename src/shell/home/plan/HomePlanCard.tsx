/*
 * Puts the next task and the exam progress into one divided card and owns the open state of the
 * exam wizard. A pick in the exam part sets the wizard's mode, which the sheet beside the card
 * receives, and closing the sheet sets it back to null.
 */
import { useState } from 'react'
import { ExamHomeCard } from '@/exams/mine/ExamHomeCard'
import { ExamWizardSheet } from '@/exams/wizard/ExamWizardSheet'
import type { ExamWizardMode } from '@/exams/wizard/wizardState'
import { NextTaskRow } from './NextTaskRow'

interface HomePlanCardProps {
  examOn: boolean
  onOpenPlanner: () => void
  onOpenExam: (programId: string) => void
}

/** Shows the next task and, below it, the progress towards the exam. */
export function HomePlanCard({ examOn, onOpenPlanner, onOpenExam }: HomePlanCardProps) {
  // Null means closed. The state lives outside the sheet, so it outlasts the sheet being unmounted
  // when examOn turns false.
  const [wizard, setWizard] = useState<ExamWizardMode | null>(null)
  return (
    <>
      <div className="divide-y divide-line rounded-vm-xl bg-surf inset-ring inset-ring-line">
        <NextTaskRow onOpenPlanner={onOpenPlanner} />
        <ExamHomeCard enabled={examOn} onOpen={onOpenExam} onPick={() => setWizard({ kind: 'add' })} />
      </div>
      {examOn && <ExamWizardSheet mode={wizard} onClose={() => setWizard(null)} />}
    </>
  )
}
