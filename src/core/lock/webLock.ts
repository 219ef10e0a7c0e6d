import { timeoutSignal } from '../api/timeoutSignal'

/**
 * Runs the task while no other window of the app holds the named lock. A lock that is not free in time is taken
 * from its holder, whose task runs on: a task that has started always ends with its own outcome.
 */
export async function withWebLock<T>(name: string, task: () => Promise<T>, timeoutMs: number): Promise<T> {
  if (!navigator.locks) return task()

  let started: Promise<T> | undefined
  const request = async (options: LockOptions) => {
    try {
      await navigator.locks.request(name, options, () => {
        started = task()
        return started
      })
    } catch (error) {
      if (!started) throw error
    }
  }

  const signal = timeoutSignal(timeoutMs)
  try {
    await request({ signal })
  } catch (error) {
    if (!signal.aborted) throw error
    await request({ steal: true })
  }
  return started!
}
