const longestSilenceMs = 60_000

/**
 * Runs a request and aborts it after a minute of silence. The task calls `heard` for every sign of life, so an answer
 * may take as long as it likes. While the task sends something large, it can ask for more time.
 */
export async function withStallWatchdog<Result>(
  controller: AbortController,
  task: (heard: (moreMs?: number) => void) => Promise<Result>,
): Promise<Result> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const giveUp = () => controller.abort(new DOMException('no answer', 'TimeoutError'))
  const heard = (moreMs = 0) => {
    clearTimeout(timer)
    timer = setTimeout(giveUp, longestSilenceMs + moreMs)
  }
  heard()
  try {
    return await task(heard)
  } catch (error) {
    throw controller.signal.aborted ? controller.signal.reason : error
  } finally {
    clearTimeout(timer)
  }
}
