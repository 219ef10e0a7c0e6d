import { useEffect, useState } from 'react'
import { inForeground } from '@/core/api/foreground'
import { setTelemetryTag, trackImportantEvent } from '@/core/telemetry/telemetry'
import { EngineSilentError, useStartedEngine, warmPdfEngine } from '../warmPdfEngine'

/**
 * Returns the engine, and starts it if need be. It is `isSilent` while nothing comes of it, and then goes on by itself.
 * `failure` is set if the start fails otherwise, or if the engine crashes later.
 */
export function usePdfEngine() {
  const engine = useStartedEngine(started => started.engine)
  const [failure, setFailure] = useState<unknown>(null)
  const [isSilent, setIsSilent] = useState(false)
  useEffect(() => {
    let isMounted = true
    async function start() {
      while (isMounted) {
        try {
          return await inForeground(warmPdfEngine())
        } catch (error) {
          if (!(error instanceof EngineSilentError)) return isMounted && setFailure(error)
          setIsSilent(true)
          setTelemetryTag('reader_stuck', 'engine')
          trackImportantEvent('reader_load_stuck')
        }
      }
    }
    void start()
    const stop = useStartedEngine.subscribe((now, before) => {
      if (now.received > before.received) setIsSilent(false)
      if (before.engine && !now.engine) setFailure(new Error('The PDF engine crashed.'))
    })
    return () => {
      isMounted = false
      stop()
    }
  }, [])
  return { engine, failure, isSilent }
}
