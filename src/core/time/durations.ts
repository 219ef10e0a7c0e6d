export const minuteMs = 60_000
export const hourMs = 60 * minuteMs
export const dayMs = 24 * hourMs
export const weekMs = 7 * dayMs

/** Takes a duration apart. What is below a second is dropped, and a negative duration counts as none. */
export function splitSeconds(duration: number) {
  const whole = Math.max(0, Math.floor(duration))
  return { hours: Math.floor(whole / 3600), minutes: Math.floor(whole / 60) % 60, seconds: whole % 60 }
}
