import type { ReactNode } from 'react'
import { EachByItself } from '@/core/launch/EachByItself'
import { ScreenFailure } from '@/ui/surfaces/ScreenFailure'

/** A card that fails to draw says so in its own place, and the others stay. */
export const HomeCards = ({ children }: { children: ReactNode }) => (
  <EachByItself place="home_card" fallback={retry => <ScreenFailure trouble="broken" onRetry={retry} />}>
    {children}
  </EachByItself>
)
