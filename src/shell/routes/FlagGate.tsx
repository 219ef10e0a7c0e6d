import { type ReactNode, useEffect, useRef } from 'react'
import type { FeatureFlag } from '@/core/flags/featureFlags'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'

interface FlagGateProps {
  flag: FeatureFlag
  onBack: () => void
  children: ReactNode
}

/** Renders the page while its feature flag is on, and goes back once if the flag is off. */
export function FlagGate({ flag, onBack, children }: FlagGateProps) {
  const isOn = useFeatureFlag(flag)
  const hasLeft = useRef(false)
  useEffect(() => {
    if (isOn || hasLeft.current) return
    hasLeft.current = true
    onBack()
  }, [isOn, onBack])
  return isOn && children
}
