import { useState } from 'react'
import { useLookedAt } from '@/ui/activity/useKeptRows'

/**
 * For what stands above tasks that the student ticks, and must not move them under her next tap. Returns the value, or while
 * `isSteady` the one from before, for as long as she looks at the day. What she has asked for herself shows at once: then
 * `wish` has changed.
 */
export function useSteady<Value>(value: Value, isSteady: boolean, wish?: unknown) {
  const isLookedAt = useLookedAt()
  const [kept, setKept] = useState({ value, wish })
  const shown = isLookedAt && isSteady && wish === kept.wish ? kept.value : value
  if (shown !== kept.value || wish !== kept.wish) setKept({ value: shown, wish })
  return shown
}
