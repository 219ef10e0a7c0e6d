import './dataHooks'
import { QueryClientProvider } from '@tanstack/react-query'
import { type ReactNode, useEffect, useState } from 'react'
import { sessionQuery } from '@/auth/session/sessionQuery'
import { isNativePlatform } from '@/core/android/platform'
import { useDeviceFlagRefresh } from '@/core/flags/useFeatureFlag'
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import { lateComponent } from '@/core/launch/lateComponent'
import { trackInputActivity } from '@/core/time/idle'
import { isInstallAsked, keepEarlyPrompt } from '@/profile/install/installPrompt'
import { MotionRoot } from '@/ui/motion/MotionRoot'
import { ThemeRoot } from '@/ui/theme/ThemeRoot'
import { AppToaster } from '@/ui/toast/AppToaster'
import { AppErrorBoundary } from './AppErrorBoundary'
import { LaunchRunner } from './launch/LaunchRunner'
import { createQueryClient } from './queryClient'
import { UpdateGate } from './update/UpdateGate'

const TelemetrySession = lateComponent(
  () => import('./telemetry/TelemetrySession').then(file => file.TelemetrySession),
  { when: 'start' },
)

const InstallScreen = lateComponent(() => import('@/profile/install/InstallScreen').then(file => file.InstallScreen), {
  when: 'use',
})

/** The root screen writes its own route into the address, so this is read before. */
const openedHash = location.hash
/** The sign-in guards replace the address, so this is read before as well. */
const asksToInstall = isInstallAsked()
if (asksToInstall) keepEarlyPrompt()

/** The session is asked for before anything renders, so that its answer travels while the first screen is built. */
function startQueries() {
  const client = createQueryClient()
  void client.prefetchQuery(sessionQuery)
  return client
}

/** Wraps every page. The splash and the toasts are outside its error boundary, so they survive a page that throws. */
export function AppProviders({ children }: { children: ReactNode }) {
  const [client] = useState(startQueries)
  useEffect(trackInputActivity, [])
  useEffect(() => {
    if (!isNativePlatform()) return
    const stop = import('./runNativeStart').then(file => file.runNativeStart(openedHash))
    return () => void stop.then(run => run())
  }, [])
  useDeviceFlagRefresh()
  return (
    <QueryClientProvider client={client}>
      <MotionRoot>
        <ThemeRoot>
          <AppErrorBoundary>
            <UpdateGate>{children}</UpdateGate>
          </AppErrorBoundary>
          {asksToInstall && (
            <ErrorBoundary place="install_screen">
              <InstallScreen />
            </ErrorBoundary>
          )}
          <LaunchRunner />
          <ErrorBoundary place="telemetry">
            <TelemetrySession />
          </ErrorBoundary>
          <ErrorBoundary place="toaster">
            <AppToaster />
          </ErrorBoundary>
        </ThemeRoot>
      </MotionRoot>
    </QueryClientProvider>
  )
}
