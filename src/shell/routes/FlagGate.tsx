import { type ReactNode, useEffect, useRef } from 'react'
import type { FeatureFlag } from '@/core/flags/featureFlags'
import { useAccountFlagsKnown, useFeatureFlag } from '@/core/flags/useFeatureFlag'
import type { NavEntry } from '@/core/nav/navEntry'
import { LatePageSkeleton } from '../pages/LatePageSkeleton'

interface FlagGateProps {
  flag: FeatureFlag
  /** A closed page stays mounted for a while, and gets a new entry each time it is opened. */
  entry: NavEntry
  onBack: () => void
  children: ReactNode
}

/**
 * Renders the page while its feature flag is on, and goes back once for each opening if the account has the flag off. The
 * page waits while that isn't known.
 */
export function FlagGate({ flag, entry, onBack, children }: FlagGateProps) {
  const isOn = useFeatureFlag(flag)
  const isKnown = useAccountFlagsKnown()
  const left = useRef<NavEntry | null>(null)
  useEffect(() => {
    if (isOn || !isKnown || left.current === entry) return
    left.current = entry
    onBack()
  }, [isOn, isKnown, entry, onBack])
  if (isOn) return children
  return !isKnown && <LatePageSkeleton />
}
