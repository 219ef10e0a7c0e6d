import { useEffect, useState } from 'react'
import { useStartedEngine, warmPdfEngine } from '../warmPdfEngine'

/**
 * Returns the engine, and starts it if need be. `failure` is set if the start fails, or if the engine crashes later.
 */
export function usePdfEngine() {
  const engine = useStartedEngine(started => started.engine)
  const [failure, setFailure] = useState<unknown>(null)
  useEffect(() => {
    let isMounted = true
    warmPdfEngine().catch(error => isMounted && setFailure(error))
    const stop = useStartedEngine.subscribe((now, before) => {
      if (before.engine && !now.engine) setFailure(new Error('The PDF engine crashed.'))
    })
    return () => {
      isMounted = false
      stop()
    }
  }, [])
  return { engine, failure }
}
