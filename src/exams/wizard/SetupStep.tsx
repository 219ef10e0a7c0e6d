import { useEffect, useEffectEvent } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { fetchMyExams, removeMyExam, saveMyExam } from '../data/examApi'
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
  /** What the student doesn't touch here stays as the exam has it. */
  const choicesFor = (exam: MyExam | undefined) => ({
    picks: { ...exam?.picks, ...state.picks },
    target_percent: state.target === undefined ? (exam?.target_percent ?? null) : state.target,
  })
  const { picks, target_percent } = choicesFor(followed)
  const saving = useMyExamsMutation(async () => {
    // Another window or device may have changed the exam since this sheet was opened.
    const newest = followed && (await fetchMyExams()).exams.find(exam => exam.program.id === program.id)
    return saveMyExam({ program_id: program.id, ...choicesFor(newest) })
  })
  const removing = useMyExamsMutation(removeMyExam)
  const refresh = useEffectEvent(useInvalidateMyExams())
  const isNew = followed === undefined
  useEffect(() => {
    if (!isNew) refresh()
  }, [isNew])

  function save() {
    trackEvent(isNew ? 'exam_pick' : 'exam_edit')
    saving.mutate(undefined, { onSuccess: () => onDone(program.id) })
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
          target={target_percent}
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
