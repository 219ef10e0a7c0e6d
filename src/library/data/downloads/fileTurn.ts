import { z } from 'zod'
import type { DownloadOptions } from '@/core/api/downloadFile'
import { wait } from '@/core/time/wait'

type Progress = NonNullable<DownloadOptions['onProgress']>

const progressSchema = z.tuple([z.number(), z.number().nullable()])

/** No running download is silent for longer than this. */
const longestSilenceMs = 30_000
const pauseMs = 1000

const openChannel = (name: string) => (typeof BroadcastChannel === 'undefined' ? null : new BroadcastChannel(name))

/**
 * Runs the task while no other window of the app runs one for the same file, and meanwhile reports that window's progress.
 * A window that is closed frees the file at once. One that has fallen silent isn't waited for.
 */
export async function inFileTurn<Result>(
  id: string,
  { signal, onProgress }: Required<DownloadOptions>,
  task: (onProgress: Progress) => Promise<Result>,
): Promise<Result> {
  const name = `velmor.library.file.${id}`
  const channel = openChannel(name)
  let heardAt = performance.now()
  const hear = ({ data }: MessageEvent) => {
    const progress = progressSchema.safeParse(data).data
    heardAt = performance.now()
    if (progress) onProgress(...progress)
  }
  channel?.addEventListener('message', hear)

  function run() {
    channel?.removeEventListener('message', hear)
    return task((...progress) => {
      channel?.postMessage(progress)
      onProgress(...progress)
    })
  }

  try {
    while (navigator.locks && performance.now() - heardAt < longestSilenceMs) {
      const turn = await navigator.locks.request(
        name,
        { ifAvailable: true },
        async lock => lock && { result: await run() },
      )
      if (turn) return turn.result
      await wait(pauseMs)
      signal.throwIfAborted()
    }
    return await run()
  } finally {
    channel?.close()
  }
}
