const pauseMs = 600
const longestWaitMs = 1000

/**
 * Calls `save` with an id once nothing has changed there for a moment. Somebody who writes or draws without a pause would
 * lose all of it if the app were killed, so `saveMeanwhile` is called regularly until then.
 */
export function createSaveTimers(save: (id: string) => void, saveMeanwhile = save) {
  type Timer = ReturnType<typeof setTimeout>
  const running = new Map<string, { pause: Timer; meanwhile: Timer }>()

  function stop(id: string) {
    clearTimeout(running.get(id)?.pause)
    clearInterval(running.get(id)?.meanwhile)
    running.delete(id)
  }

  function end(id: string) {
    stop(id)
    save(id)
  }

  /** Is called at each change. */
  function restart(id: string) {
    const { pause, meanwhile = setInterval(saveMeanwhile, longestWaitMs, id) } = running.get(id) ?? {}
    clearTimeout(pause)
    running.set(id, { pause: setTimeout(end, pauseMs, id), meanwhile })
  }

  return { restart, stop }
}
