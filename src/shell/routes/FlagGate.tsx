import { type ReactNode, useEffect, useRef } from 'react'
import type { FeatureFlag } from '@/core/flags/featureFlags'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import type { NavEntry } from '@/core/nav/navEntry'

interface FlagGateProps {
  flag: FeatureFlag
  /** A closed page stays mounted for a while, and gets a new entry each time it is opened. */
  entry: NavEntry
  onBack: () => void
  children: ReactNode
}

/** Renders the page while its feature flag is on, and goes back once for each opening if the flag is off. */
export function FlagGate({ flag, entry, onBack, children }: FlagGateProps) {
  const isOn = useFeatureFlag(flag)
  const left = useRef<NavEntry | null>(null)
  useEffect(() => {
    if (isOn || left.current === entry) return
    left.current = entry
    onBack()
  }, [isOn, entry, onBack])
  return isOn && children
}
