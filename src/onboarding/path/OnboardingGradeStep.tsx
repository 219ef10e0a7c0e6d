/*
 * Shows the grade question with a button to go on. Unlike the other path questions, a choice here
 * is only stored, and the button does the moving.
 */
import { trackEvent } from '@/core/telemetry/telemetry'
import { useOnboardingDraft } from '../draft'
import { useOnboardingStep } from '../flow/useOnboardingStep'
import { NextButton } from '../NextButton'
import { GradeChoices } from './GradeChoices'
import { PathStepShell } from './PathStepShell'
import { pathStepTexts } from './pathStepTexts'

/** The last question; here the student looks at the whole path before going on. */
export function OnboardingGradeStep() {
  const page = useOnboardingStep('grade')
  const { catalog, draft, goTo } = page
  // Passed as onChoose in place of page.choose, which would leave the page before the summary
  // could be read.
  const setDraft = useOnboardingDraft(store => store.set)
  // The event is sent here, so trying several grades does not send it several times.
  const goOn = () => {
    trackEvent('onboarding_grade')
    goTo('books')
  }
  return (
    <PathStepShell
      page={page}
      {...pathStepTexts.grade}
      footer={
        <NextButton disabled={draft.gradeId === null} onClick={goOn}>
          بریم سراغ کتاب‌هام
        </NextButton>
      }
    >
      {catalog && <GradeChoices catalog={catalog} draft={draft} onChoose={setDraft} />}
    </PathStepShell>
  )
}
