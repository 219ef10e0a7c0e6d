import './dataHooks'
import { QueryClientProvider } from '@tanstack/react-query'
import { type ReactNode, useEffect, useState } from 'react'
import { hideNativeSplash } from '@/core/android/nativeSplash'
import { useDeviceFlagRefresh } from '@/core/flags/useFeatureFlag'
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import { lateComponent } from '@/core/launch/lateComponent'
import { trackInputActivity } from '@/core/time/idle'
import { MotionRoot } from '@/ui/motion/MotionRoot'
import { ThemeRoot } from '@/ui/theme/ThemeRoot'
import { AppToaster } from '@/ui/toast/AppToaster'
import { AppErrorBoundary } from './AppErrorBoundary'
import { LaunchRunner } from './launch/LaunchRunner'
import { createQueryClient } from './queryClient'
import { useAppLinks } from './useAppLinks'

const TelemetrySession = lateComponent(
  () => import('./telemetry/TelemetrySession').then(file => file.TelemetrySession),
  { when: 'start' },
)

/** Wraps every page. The splash and the toasts are outside its error boundary, so they survive a page that throws. */
export function AppProviders({ children }: { children: ReactNode }) {
  const [client] = useState(createQueryClient)
  useEffect(() => {
    trackInputActivity()
    hideNativeSplash().catch(() => {})
  }, [])
  useAppLinks()
  useDeviceFlagRefresh()
  return (
    <QueryClientProvider client={client}>
      <MotionRoot>
        <ThemeRoot>
          <AppErrorBoundary>{children}</AppErrorBoundary>
          <LaunchRunner />
          <TelemetrySession />
          <ErrorBoundary place="toaster">
            <AppToaster />
          </ErrorBoundary>
        </ThemeRoot>
      </MotionRoot>
    </QueryClientProvider>
  )
}
