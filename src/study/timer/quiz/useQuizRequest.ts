import { useRef, useState } from 'react'

interface RequestState {
  busy: boolean
  error: string | null
}

const idle: RequestState = { busy: false, error: null }

/**
 * Runs one request at a time. Calls that come while one is under way are ignored, as a second tap should be. What became
 * of a request is told only while its round's card shows.
 */
export function useQuizRequest(sessionId: string | undefined) {
  const isRunning = useRef(false)
  const [last, setLast] = useState({ ...idle, sessionId })

  function run(request: () => Promise<void>, describeFailure: (error: unknown) => string) {
    if (isRunning.current) return
    isRunning.current = true
    setLast({ busy: true, error: null, sessionId })
    const end = (error: string | null) => {
      isRunning.current = false
      setLast({ busy: false, error, sessionId })
    }
    void request().then(
      () => end(null),
      error => end(describeFailure(error)),
    )
  }

  const { busy, error } = last.sessionId === sessionId ? last : idle
  return { busy, error, run }
}
