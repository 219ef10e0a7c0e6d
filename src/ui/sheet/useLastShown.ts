import { useState } from 'react'

/**
 * Returns the value, or the last one that wasn't null, so that a closing sheet keeps its content. The value must come
 * from props or state: an object that is created during the render would make it render for ever.
 */
export function useLastShown<Value>(value: Value | null): Value | null {
  const [last, setLast] = useState(value)
  if (value !== null && value !== last) setLast(value)
  return value ?? last
}
