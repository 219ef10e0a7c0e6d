import { useQuery } from '@tanstack/react-query'
import type { ComponentType } from 'react'
import { useSession } from '@/auth/session/sessionQuery'
import { loadSceneArtAhead } from '@/avatar/scene/AvatarScene'
import { usePath } from '@/core/history/router'
import { useIdleTask } from '@/core/time/idle'
import { catalogQuery } from '@/library/data/libraryQueries'
import { useOnboardingCatalog } from './catalog'
import { BranchChoices } from './path/BranchChoices'
import { FieldGroupChoices } from './path/FieldGroupChoices'
import { LevelChoices } from './path/LevelChoices'
import { MajorChoices } from './path/MajorChoices'
import { OnboardingGradeStep } from './path/OnboardingGradeStep'
import { PathStepPage } from './path/PathStepPage'
import { OnboardingReviewStep } from './review/OnboardingReviewStep'
import { StepStage } from './StepStage'
import { OnboardingAvatarStep } from './welcome/OnboardingAvatarStep'
import { OnboardingNameStep } from './welcome/OnboardingNameStep'

const OnboardingLevelStep = () => <PathStepPage step="level" Choices={LevelChoices} />
const OnboardingBranchStep = () => <PathStepPage step="branch" Choices={BranchChoices} />
const OnboardingFieldGroupStep = () => <PathStepPage step="fieldGroup" Choices={FieldGroupChoices} />
const OnboardingMajorStep = () => <PathStepPage step="major" Choices={MajorChoices} />

const steps: Partial<Record<string, ComponentType>> = {
  avatar: OnboardingAvatarStep,
  stage: OnboardingLevelStep,
  track: OnboardingBranchStep,
  field: OnboardingFieldGroupStep,
  group: OnboardingFieldGroupStep,
  major: OnboardingMajorStep,
  grade: OnboardingGradeStep,
  review: OnboardingReviewStep,
}

/** Asked for while the student is still typing, so that no later step has to wait. */
function useNeedsOfLaterSteps() {
  const { data: session } = useSession()
  useOnboardingCatalog()
  useQuery({ ...catalogQuery, enabled: Boolean(session) })
  useIdleTask(loadSceneArtAhead)
}

/**
 * All steps are loaded together, so that the next one opens at once on any network. They share a stage that turns them
 * like pages.
 */
export function OnboardingPages() {
  useNeedsOfLaterSteps()
  const name = usePath().split('/')[2] ?? ''
  const Step = steps[name] ?? OnboardingNameStep
  return (
    <StepStage>
      <Step />
    </StepStage>
  )
}
