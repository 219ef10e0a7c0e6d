import { useEffect } from 'react'
import { lateComponent } from '@/core/launch/lateComponent'
import { runWhenIdle } from '@/core/time/idle'
import { withKnownForms } from '@/study/planner/data/lateForm'
import { useLastShown } from '@/ui/sheet/useLastShown'
import type { ExamWizardMode } from './wizardState'

export interface ExamWizardSheetProps {
  /** Null while the sheet is closed. */
  mode: ExamWizardMode | null
  layer?: number
  onClose: () => void
  /**
   * Called with the exam's programme id, or with null after the exam was removed. `isWaiting` is false if the student has
   * closed the sheet before the answer came.
   */
  onSaved?: (id: string | null, isWaiting: boolean) => void
}

const WizardSheet = lateComponent(() => withKnownForms(import('./WizardSheet')).then(file => file.WizardSheet), {
  when: 'use',
})

/** The sheet in which an exam is added, changed or removed. */
export function ExamWizardSheet({ mode, ...rest }: ExamWizardSheetProps) {
  const lastMode = useLastShown(mode)
  useEffect(() => runWhenIdle(() => void WizardSheet.loadAhead()), [])
  return lastMode && <WizardSheet open={mode !== null} mode={lastMode} {...rest} />
}
