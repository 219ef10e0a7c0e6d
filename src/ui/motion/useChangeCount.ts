import { useState } from 'react'

/** How often the value has changed since the component was first drawn. */
export function useChangeCount(value: unknown): number {
  const [state, setState] = useState({ value, count: 0 })
  if (state.value === value) return state.count
  const next = { value, count: state.count + 1 }
  setState(next)
  return next.count
}
