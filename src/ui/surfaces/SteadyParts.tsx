import type { ReactNode } from 'react'
import { EachByItself } from '@/core/launch/EachByItself'
import { ScreenFailure } from './ScreenFailure'

/** A child that fails to draw says so in its own place, and the others stay. `place` names it in error reports. */
export const SteadyParts = ({ place, children }: { place: string; children: ReactNode }) => (
  <EachByItself place={place} fallback={retry => <ScreenFailure trouble="broken" onRetry={retry} />}>
    {children}
  </EachByItself>
)
