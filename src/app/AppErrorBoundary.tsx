/*
 * Replaces its children with a full-screen message once one of them throws while rendering. React
 * first asks getDerivedStateFromError for the new state, so the next render leaves the broken
 * children out, and then calls componentDidCatch to report the error. Nothing sets the flag back,
 * so the message stays until the page loads anew.
 */
import { Component, type ReactNode } from 'react'
import { reportFault } from '@/core/launch/reportFault'
import { trackImportantEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { leaveFaultyBuild } from './leaveFaultyBuild'

/** The outermost error boundary of the pages. Its button reloads the app, since no screen is left mounted. */
export class AppErrorBoundary extends Component<{ children: ReactNode }, { failed: boolean }> {
  state = { failed: false }

  /**
   * Runs while React is rendering, so it only returns state; side effects belong in
   * componentDidCatch.
   */
  static getDerivedStateFromError() {
    return { failed: true }
  }

  componentDidCatch(error: unknown) {
    trackImportantEvent('app_crash')
    reportFault(error, 'app_error_boundary', '[App] fatal render error')
    void leaveFaultyBuild()
  }

  render() {
    if (!this.state.failed) return this.props.children
    return (
      <div
        role="alert"
        dir="rtl"
        className="fixed inset-0 z-400 flex flex-col items-center justify-center gap-3 bg-bg px-8 text-center text-ink"
      >
        <h1 className="text-2xl font-black">مشکلی پیش آمد</h1>
        <p className="max-w-80 text-sm leading-7 text-balance text-mut">
          این صفحه درست باز نشد. دوباره امتحان کن؛ کارهایت روی دستگاه ذخیره است.
        </p>
        <Button size="md" pill className="mt-3" onClick={() => location.reload()}>
          دوباره امتحان کن
        </Button>
      </div>
    )
  }
}
