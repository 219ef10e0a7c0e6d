/** A duration in ms, or durations of vibration and pause in turn. */
export function vibrate(pattern: number | number[]) {
  try {
    navigator.vibrate?.(pattern)
  } catch {}
}
