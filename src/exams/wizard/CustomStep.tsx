import { useState } from 'react'
import { addDays } from '@/study/data/days/calendar'
import { useTodayKey } from '@/study/data/days/today'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { blankCustomSitting } from '../customExam'
import { useCustomExam, useMyExams } from '../data/examQueries'
import type { CustomExam } from '../data/examRecords'
import { CustomExamEditor } from '../editor/CustomExamEditor'
import { proposalName } from '../editor/startedExam'
import type { ExamWizardMode } from './wizardState'

interface CustomStepProps {
  mode: ExamWizardMode
  layer?: number
  /** Called with the exam's id, or with null after it was removed. */
  onDone: (id: string | null) => void
}

const newCustomExam = (today: string): CustomExam => ({
  title: '',
  kind: 'school',
  target_percent: null,
  sittings: [blankCustomSitting(addDays(today, 1))],
})

/** Hands an exam to the editor: a new one, the tutor's proposal, or an own exam, which is fetched first. */
export function CustomStep({ mode, layer, onDone }: CustomStepProps) {
  const today = useTodayKey()
  const mine = useMyExams().data
  const [openedAt] = useState(Date.now)
  const stored = useCustomExam(mode.kind === 'edit' ? mode.exam.program.id : null)
  // The editor copies the exam once. An answer from an earlier opening would undo what was saved since.
  const fetched = stored.dataUpdatedAt >= openedAt ? stored.data : undefined
  const given = mode.kind === 'custom' ? mode.draft : newCustomExam(today)
  const initial = mode.kind === 'edit' ? fetched : given
  if (!initial) {
    return (
      <ScrollColumn>
        <p className="py-8 text-center text-[13px] text-mut">
          {stored.isError ? 'امتحانت نیومد؛ اینترنت رو چک کن و دوباره باز کن.' : 'دارم امتحانت رو میارم…'}
        </p>
      </ScrollColumn>
    )
  }
  const days = initial.sittings.map(({ day }) => day)
  const followed = mine?.exams.find(({ program }) => program.id === initial.id)
  return (
    <CustomExamEditor
      key={initial.id ?? 'new'}
      name={mode.kind === 'custom' ? proposalName(initial) : `exam ${initial.id ?? ''}`}
      initial={initial}
      isStored={mode.kind === 'edit'}
      storedDays={mode.kind === 'edit' ? days : followed?.sittings.map(({ day }) => day)}
      today={today}
      layer={layer}
      onSaved={onDone}
      onDeleted={() => onDone(null)}
    />
  )
}
