import { RequireOnboarding } from '@/auth/session/guards'
import { goBack } from '@/core/history/router'
import { StepFrame, type StepFrameProps } from '@/ui/steps/StepFrame'

interface OnboardingFrameProps extends Omit<StepFrameProps, 'onBack'> {
  /** Absent: back in the history. Null: no back button. */
  onBack?: (() => void) | null
  /** Also lets in a student who has just finished. */
  allowDone?: boolean
}

/** The frame of every onboarding step. */
export const OnboardingFrame = ({ onBack = goBack, allowDone, ...frame }: OnboardingFrameProps) => (
  <RequireOnboarding allowDone={allowDone}>
    <StepFrame {...frame} onBack={onBack ?? undefined} />
  </RequireOnboarding>
)
