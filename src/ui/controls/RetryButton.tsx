import { useState } from 'react'
import { Button } from './Button'

/** Loads again what could not be loaded, and is busy until that has ended. */
export function RetryButton({ onRetry }: { onRetry: () => Promise<unknown> }) {
  const [isTrying, setTrying] = useState(false)
  function retry() {
    setTrying(true)
    void onRetry().finally(() => setTrying(false))
  }
  return (
    <Button variant="secondary" size="sm" pill loading={isTrying} onClick={retry}>
      دوباره
    </Button>
  )
}
