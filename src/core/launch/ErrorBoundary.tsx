import { Component, type ReactNode } from 'react'
import { reportFault } from './reportFault'

interface ErrorBoundaryProps {
  /** Names the boundary in error reports. */
  place: string
  /** Drawn in place of the children after a failure; `retry` mounts them anew. Without it nothing is drawn. */
  fallback?: (retry: () => void) => ReactNode
  /** Another value also mounts failed children anew. */
  resetKey?: unknown
  children: ReactNode
}

/** Keeps an error thrown while drawing its children from taking the screen around them down. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { failed: boolean }> {
  state = { failed: false }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  componentDidCatch(error: unknown) {
    reportFault(error, this.props.place)
  }

  componentDidUpdate(before: ErrorBoundaryProps, { failed }: { failed: boolean }) {
    if (failed && before.resetKey !== this.props.resetKey) this.retry()
  }

  retry = () => this.setState({ failed: false })

  render() {
    return this.state.failed ? this.props.fallback?.(this.retry) : this.props.children
  }
}
