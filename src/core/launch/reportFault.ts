import { captureError } from '../telemetry/telemetry'

/**
 * Reports an error in the app's own code that was caught while loading or drawing. Every boundary and late part comes
 * through here, because even a failure that stayed small shows that the running bundle is faulty.
 */
export function reportFault(error: unknown, place: string, logLine = `[App] error in ${place}`) {
  console.error(logLine, error)
  captureError(error, place)
}
