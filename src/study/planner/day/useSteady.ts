import { useState } from 'react'
import { useLookedAt } from '@/ui/activity/useKeptRows'

/**
 * For what stands above tasks that the student ticks, and must not move them under her next tap. Returns the value, or while
 * `isSteady` the one from before, for as long as she looks at the day.
 */
export function useSteady<Value>(value: Value, isSteady: boolean) {
  const isLookedAt = useLookedAt()
  const [kept, setKept] = useState(value)
  const shown = isLookedAt && isSteady ? kept : value
  if (shown !== kept) setKept(shown)
  return shown
}
