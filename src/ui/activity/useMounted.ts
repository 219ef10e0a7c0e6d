import { useEffect, useRef } from 'react'

/** Returns a ref that is true while the component is mounted. An answer may come after the student has moved on. */
export function useMounted() {
  const mounted = useRef(false)
  useEffect(() => {
    mounted.current = true
    return () => {
      mounted.current = false
    }
  }, [])
  return mounted
}
