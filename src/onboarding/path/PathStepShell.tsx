/*
 * Picks one of three views for a step: an error with a retry button, a spinner, or the framed
 * question with its crumbs.
 */
import type { ReactNode } from 'react'
import { PageSpinner } from '@/auth/session/PageSpinner'
import type { OnboardingStepPage } from '../flow/useOnboardingStep'
import { OnboardingFrame } from '../OnboardingFrame'
import { catalogErrorTexts, RetryButton } from './CatalogError'
import { PathCrumbs } from './PathCrumbs'

interface PathStepShellProps {
  page: OnboardingStepPage
  title: string
  description: string
  footer?: ReactNode
  children: ReactNode
}

/** A step of the education path, or why it can't be shown yet. */
export function PathStepShell({ page, title, description, footer, children }: PathStepShellProps) {
  // Must come before the check of ready, which is also false without a catalog; the spinner would
  // otherwise hide the error.
  if (page.catalogError) {
    return (
      <OnboardingFrame {...catalogErrorTexts}>
        <RetryButton onPress={page.retry} />
      </OnboardingFrame>
    )
  }
  // Also covers the moment before a student with an unanswered earlier question is sent back to
  // it.
  if (!page.ready) return <PageSpinner />
  // Crumbs lead to earlier steps, so they pass -1 as the direction.
  return (
    <OnboardingFrame
      title={title}
      description={description}
      crumbs={<PathCrumbs crumbs={page.crumbs} onGo={step => page.goTo(step, -1)} />}
      footer={footer}
    >
      {children}
    </OnboardingFrame>
  )
}
