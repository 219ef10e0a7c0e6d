import { useEffect, useState } from 'react'
import { inForeground } from '@/core/api/foreground'
import { reloadApp } from '@/core/owner/reloadApp'
import { setTelemetryTag, trackImportantEvent } from '@/core/telemetry/telemetry'
import { EngineSilentError, useStartedEngine, warmPdfEngine } from '../warmPdfEngine'

/**
 * Returns the engine, and starts it if need be. `failure` is set if the start fails, or if the engine crashes later.
 */
export function usePdfEngine() {
  const engine = useStartedEngine(started => started.engine)
  const [failure, setFailure] = useState<unknown>(null)
  useEffect(() => {
    if (failure) return
    let isMounted = true
    inForeground(warmPdfEngine()).catch(error => {
      if (!isMounted) return
      setFailure(error)
      if (!(error instanceof EngineSilentError)) return
      setTelemetryTag('reader_stuck', 'engine')
      trackImportantEvent('reader_load_stuck')
    })
    const stop = useStartedEngine.subscribe((now, before) => {
      if (before.engine && !now.engine) setFailure(new Error('The PDF engine crashed.'))
    })
    return () => {
      isMounted = false
      stop()
    }
  }, [failure])

  function retry() {
    // Only a silent network leaves a page in which another try can succeed.
    if (failure instanceof EngineSilentError) setFailure(null)
    else reloadApp()
  }
  return { engine, failure, retry }
}
