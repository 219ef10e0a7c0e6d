/** Joins a text that a button or another screen has prepared with what the student has written. */
export function joinPrepared(prepared: string, written: string) {
  const own = written.trim()
  if (!own) return prepared
  // The student has completed the same text before.
  if (own.includes(prepared.trim())) return written
  return prepared.endsWith(': ') ? prepared + own : `${own}\n${prepared}`
}
