/** Runs once the next frame has been drawn. Gives the function that calls it off. */
export function afterTwoFrames(run: () => void) {
  let frame = requestAnimationFrame(() => {
    frame = requestAnimationFrame(run)
  })
  return () => cancelAnimationFrame(frame)
}
