/*
 * Turns an onboarding step into the address of its page and passes it through withReturnTo, so the
 * return target travels along from one step to the next.
 */
import { withReturnTo } from '@/auth/session/returnTo'
import type { OnboardingStep } from '../educationPath'

/**
 * Step names and paths can differ: level opens /onboarding/stage and books opens
 * /onboarding/review.
 */
const onboardingStepRoutes: Record<OnboardingStep, string> = {
  name: '/onboarding/name',
  avatar: '/onboarding/avatar',
  level: '/onboarding/stage',
  branch: '/onboarding/track',
  fieldGroup: '/onboarding/field',
  major: '/onboarding/major',
  grade: '/onboarding/grade',
  books: '/onboarding/review',
}

export const stepAddress = (step: OnboardingStep, returnTo: string) =>
  withReturnTo(onboardingStepRoutes[step], returnTo)
