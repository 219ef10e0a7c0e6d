import { useEffect, useState } from 'react'
import { readOutbox } from '../../data/device/studyDatabase'
import type { OutboxEvent } from '../../data/records/outboxEvent'
import { useStudyStore } from '../../data/store/studyStore'
import { sendAllStudyEvents } from '../../data/sync/sendOutbox'

/** Returns what the server believes as long as it hasn't heard of the student's choice; null once it has. */
export function outdatedPresence(unsent: readonly Pick<OutboxEvent, 'type' | 'before' | 'payload'>[]): boolean | null {
  const first = unsent.find(
    ({ type, before }) => type === 'preferences.update' && before && 'presence_enabled' in before,
  )
  // The setting is only ever changed to its opposite.
  return first ? !first.payload.presence_enabled : null
}

const readOutdatedPresence = async () => outdatedPresence(await readOutbox(1_000_000))

/** Tries to send the student's choice, and resolves to whether it counts already. */
export async function sendPresence(wanted: boolean) {
  await sendAllStudyEvents()
  return ((await readOutdatedPresence()) ?? wanted) === wanted
}

/** Returns whether the others see the student. A change counts once the server has heard of it. */
export function useShownToOthers() {
  const hydrated = useStudyStore(state => state.hydrated)
  const wanted = useStudyStore(state => state.preferences.presence_enabled)
  const pendingCount = useStudyStore(state => state.pendingCount)
  // It keeps its value until the outbox has been read, so that the screen doesn't flicker.
  const [shown, setShown] = useState<boolean | null>(null)
  useEffect(() => {
    if (!hydrated) return
    let isOver = false
    readOutdatedPresence()
      .catch(() => null)
      .then(outdated => isOver || setShown(outdated ?? wanted))
    return () => {
      isOver = true
    }
    // The count changes with the outbox.
  }, [hydrated, wanted, pendingCount])
  return shown ?? wanted
}
