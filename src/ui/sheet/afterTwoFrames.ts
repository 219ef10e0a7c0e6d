/** Calls `run` after the next frame has been painted. Returns a function that cancels the call. */
export function afterTwoFrames(run: () => void) {
  let frame = requestAnimationFrame(() => {
    frame = requestAnimationFrame(run)
  })
  return () => cancelAnimationFrame(frame)
}
