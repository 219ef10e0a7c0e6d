import { useEffect } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { removeMyExam, saveMyExam } from '../data/examApi'
import { useInvalidateMyExams, useMyExamsMutation } from '../data/examQueries'
import type { ExamProgram, MyExam } from '../data/examRecords'
import { ExamFormFooter } from '../form/ExamFormFooter'
import { ProgramSetup } from './ProgramSetup'
import type { WizardState } from './wizardState'

interface SetupStepProps {
  program: ExamProgram
  /** The exam that is being changed; absent for a new one. */
  followed?: MyExam
  state: WizardState
  onChange: (state: WizardState) => void
  /** Called with the programme's id, or with null after it was removed. */
  onDone: (id: string | null) => void
}

export function SetupStep({ program, followed, state, onChange, onDone }: SetupStepProps) {
  const saving = useMyExamsMutation(saveMyExam)
  const removing = useMyExamsMutation(removeMyExam)
  const refresh = useInvalidateMyExams()
  const isNew = followed === undefined
  // What the student doesn't touch here stays as the exam has it now. It may have been changed on another device.
  const picks = { ...followed?.picks, ...state.picks }
  const target = state.target === undefined ? (followed?.target_percent ?? null) : state.target
  useEffect(() => {
    if (!isNew) refresh()
  }, [isNew])

  function save() {
    trackEvent(isNew ? 'exam_pick' : 'exam_edit')
    const choice = { program_id: program.id, picks, target_percent: target }
    saving.mutate(choice, { onSuccess: () => onDone(program.id) })
  }

  function remove() {
    trackEvent('exam_remove')
    removing.mutate(program.id, { onSuccess: () => onDone(null) })
  }

  return (
    <>
      <ScrollColumn className="gap-5 px-4.5">
        <ProgramSetup
          program={program}
          picks={picks}
          target={target}
          onPicks={changed => onChange({ ...state, picks: { ...state.picks, ...changed } })}
          onTarget={next => onChange({ ...state, target: next })}
        />
      </ScrollColumn>
      <ExamFormFooter
        isNew={isNew}
        saving={saving}
        onSave={save}
        removal={isNew ? undefined : { ...removing, label: 'حذف این آزمون', onRemove: remove }}
      />
    </>
  )
}
