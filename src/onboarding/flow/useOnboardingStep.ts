import { useEffect } from 'react'
import { flushSync } from 'react-dom'
import { useSafeReturnTo } from '@/auth/session/returnTo'
import { openStep, replacePath } from '@/core/history/router'
import { trackEvent } from '@/core/telemetry/telemetry'
import { type OnboardingCatalog, useOnboardingCatalog } from '../catalog'
import { type OnboardingDraft, useOnboardingDraft } from '../draft'
import {
  applyPathChoice,
  autoPickSoleMajor,
  type EducationPath,
  isAnswered,
  nextPathStep,
  type OnboardingStep,
  type PathStep,
  pathCrumbs,
  pathOf,
  pathSteps,
} from '../educationPath'
import { captureStepGhost, type StepDirection } from '../stepGhost'
import { stepAddress } from './stepAddress'

export type OnboardingStepPage = ReturnType<typeof useOnboardingStep>

/** A page of the education path or the last one; it sends a student who skipped a question back to it. */
export function useOnboardingStep(step: PathStep | 'books') {
  const draft = useOnboardingDraft()
  const { data: catalog = null, isError, refetch } = useOnboardingCatalog()
  const returnTo = useSafeReturnTo()
  const missing = missingStep(catalog, draft, step)

  useEffect(() => {
    if (missing) replacePath(stepAddress(missing, returnTo))
  }, [missing, returnTo])

  const goTo = (target: OnboardingStep, direction: StepDirection = 1) => {
    captureStepGhost(direction)
    openStep(stepAddress(target, returnTo))
  }

  return {
    catalog,
    catalogError: isError && !catalog,
    retry: () => void refetch(),
    ready: catalog !== null && missing === null,
    draft: pathOf(draft),
    crumbs: catalog && step !== 'books' ? pathCrumbs(catalog, draft, step) : [],
    goTo,
    choose: (patch: Partial<EducationPath>) => {
      if (!catalog || step === 'books') return
      const path = autoPickSoleMajor(catalog, applyPathChoice(pathOf(draft), step, patch))
      // Drawn at once, so that the page leaves with the choice marked.
      flushSync(() => draft.set(path))
      trackEvent(`onboarding_${step}`)
      goTo(nextPathStep(catalog, path, step))
    },
  }
}

/** The step that has to come before this one, if any. */
export function missingStep(
  catalog: OnboardingCatalog | null,
  draft: OnboardingDraft,
  step: PathStep | 'books',
): OnboardingStep | null {
  if (!draft.firstName || !draft.lastName) return 'name'
  if (!draft.gender) return 'avatar'
  if (!catalog) return null
  const steps = pathSteps(catalog, draft)
  const position = step === 'books' ? steps.length : steps.indexOf(step)
  const open = steps.findIndex(one => !isAnswered(draft, one))
  // This student is not asked that question.
  if (position === -1) return steps[open] ?? 'grade'
  return open !== -1 && open < position ? steps[open]! : null
}
