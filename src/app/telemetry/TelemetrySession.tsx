import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { runTelemetrySession } from './telemetrySession'

/** Draws nothing; see `runTelemetrySession`. */
export function TelemetrySession() {
  const client = useQueryClient()
  useEffect(() => runTelemetrySession(client), [client])
  return null
}
