import { Children, type ReactNode } from 'react'
import { ErrorBoundary } from './ErrorBoundary'

interface EachByItselfProps {
  /** Names the boundaries in error reports. */
  place: string
  /** Drawn in place of a child that failed. Without it nothing is drawn. */
  fallback?: (retry: () => void) => ReactNode
  children: ReactNode
}

/** A child that fails to draw takes neither its neighbours nor the screen with it. */
export const EachByItself = ({ children, ...boundary }: EachByItselfProps) =>
  Children.map(children, child => <ErrorBoundary {...boundary}>{child}</ErrorBoundary>)
