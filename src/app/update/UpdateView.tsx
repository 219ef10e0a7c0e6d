import { useEffect } from 'react'
import { runUpdateChecks } from '@/core/updates/controller/runUpdateChecks'
import { selectIsAvailable, selectIsBlocking, useUpdateStore } from '@/core/updates/controller/updateStore'
import { watchWorkerUpdates } from '@/core/updates/controller/watchWorkerUpdates'
import { UpdateBanner } from './UpdateBanner'
import { UpdateScreen } from './UpdateScreen'

/** Looks for updates, and draws the one that is offered or required. */
export function UpdateView({ onBlocking }: { onBlocking: (isBlocking: boolean) => void }) {
  useEffect(runUpdateChecks, [])
  useEffect(watchWorkerUpdates, [])
  const target = useUpdateStore(state => state.target)
  const isAvailable = useUpdateStore(selectIsAvailable)
  const isBlocking = useUpdateStore(selectIsBlocking)
  useEffect(() => {
    onBlocking(isBlocking)
    return () => onBlocking(false)
  }, [isBlocking, onBlocking])
  if (!target || !isAvailable) return null
  return isBlocking ? <UpdateScreen target={target} /> : <UpdateBanner {...target} />
}
