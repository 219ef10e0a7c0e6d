import { timeoutSignal } from '../api/timeoutSignal'

/**
 * Runs the task while holding the named lock, which all windows of the app share. If the lock is not free within
 * `timeoutMs`, it is stolen. The previous holder's task keeps running, and its caller still gets that task's own result
 * or error. Without the Web Locks API the task runs unlocked.
 */
export async function withWebLock<T>(name: string, task: () => Promise<T>, timeoutMs: number): Promise<T> {
  if (!globalThis.navigator?.locks) return task()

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
