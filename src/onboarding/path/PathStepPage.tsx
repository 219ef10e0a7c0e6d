/*
 * Joins one question to the flow: the hook supplies catalog, draft and choose, the shell draws the
 * frame, and Choices draws the answers.
 */
import type { ComponentType } from 'react'
import type { PathStep } from '../educationPath'
import { useOnboardingStep } from '../flow/useOnboardingStep'
import { PathStepShell } from './PathStepShell'
import type { PathChoicesProps } from './pathChoices'
import { describePathStep, pathStepTexts } from './pathStepTexts'

/** A question of the education path: the answer opens the next one. */
export function PathStepPage({ step, Choices }: { step: PathStep; Choices: ComponentType<PathChoicesProps> }) {
  const page = useOnboardingStep(step)
  const { catalog, draft, choose } = page
  // The shell holds back its children until the page is ready, but they are created before that,
  // hence the check for a catalog.
  return (
    <PathStepShell page={page} title={pathStepTexts[step].title} description={describePathStep(step, catalog, draft)}>
      {catalog && <Choices catalog={catalog} draft={draft} onChoose={choose} />}
    </PathStepShell>
  )
}
