import { useRef, useState } from 'react'

/** Runs one request at a time. Calls that come while one is under way are ignored, as a second tap should be. */
export function useQuizRequest() {
  const isRunning = useRef(false)
  const [state, setState] = useState<{ busy: boolean; error: string | null }>({ busy: false, error: null })

  function run(request: () => Promise<void>, describeFailure: (error: unknown) => string) {
    if (isRunning.current) return
    isRunning.current = true
    setState({ busy: true, error: null })
    const end = (error: string | null) => {
      isRunning.current = false
      setState({ busy: false, error })
    }
    void request().then(
      () => end(null),
      error => end(describeFailure(error)),
    )
  }

  return { ...state, run }
}
