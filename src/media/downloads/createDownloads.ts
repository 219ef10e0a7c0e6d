import { create } from 'zustand'
import type { DownloadProgress } from './mediaDownload'

interface Downloads<Saved> {
  /** Files can be saved on this device, and it is known which are. */
  supported: boolean
  saved: ReadonlyMap<string, Saved>
  /** The downloads that run or wait. */
  active: ReadonlyMap<string, DownloadProgress>
  /** The files whose last download failed. */
  failed: ReadonlySet<string>
}

/** Keeps track of the downloads of one kind of file, for its screens. */
export function createDownloads<Saved extends { id: string }>() {
  const useDownloads = create<Downloads<Saved>>(() => ({
    supported: false,
    saved: new Map(),
    active: new Map(),
    failed: new Set(),
  }))
  const { getState, setState } = useDownloads
  const cancels = new Map<string, AbortController>()

  /** Called once it is known what the device has. */
  const start = (records: readonly Saved[]) =>
    setState({ supported: true, saved: new Map(records.map(record => [record.id, record])) })

  function showProgress(id: string, progress: DownloadProgress) {
    const { active } = getState()
    if (active.has(id)) setState({ active: new Map(active).set(id, progress) })
  }

  function forget(id: string, ...places: ('active' | 'saved' | 'failed')[]) {
    for (const place of places) {
      const rest = place === 'failed' ? new Set(getState().failed) : new Map<string, unknown>(getState()[place])
      if (rest.delete(id)) setState({ [place]: rest })
    }
  }

  /**
   * Runs `save`, unless the file is saved or on its way. Resolves when it has ended, whether it succeeded or not. Once
   * the signal is aborted, `save` must reject and leave nothing on the device.
   */
  async function run({ id, bytes }: { id: string; bytes: number }, save: (signal: AbortSignal) => Promise<Saved>) {
    const { supported, saved, active } = getState()
    if (!supported || saved.has(id) || active.has(id)) return
    const cancel = new AbortController()
    cancels.set(id, cancel)
    setState({ active: new Map(active).set(id, { received: 0, total: bytes || null }) })
    forget(id, 'failed')
    try {
      const record = await save(cancel.signal)
      setState({ saved: new Map(getState().saved).set(id, record) })
    } catch (error) {
      // Android's player says so when a download was cancelled outside the app.
      const isCancelled = cancel.signal.aborted || Object(error).code === 'cancelled'
      if (!isCancelled) setState({ failed: new Set(getState().failed).add(id) })
    }
    // After a cancellation the student may have started it anew.
    if (cancels.get(id) !== cancel) return
    cancels.delete(id)
    forget(id, 'active')
  }

  /** Stops a download, which stays in the list until it has ended. */
  const stop = (id: string) => cancels.get(id)?.abort()

  /** Stops a download and lets the student start it anew at once. */
  function cancel(id: string) {
    stop(id)
    cancels.delete(id)
    forget(id, 'active')
  }

  return { useDownloads, start, showProgress, forget, run, stop, cancel }
}
