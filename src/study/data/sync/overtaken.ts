/** Longer than any call may take. What is older than this is no late answer: the server's clock was set back. */
const longestCall = 60_000

/** Whether an answer was on its way while a later one was made that is already known. Both are server times. */
export function isOvertaken(answeredAt: string | undefined, knownAt: string | undefined) {
  const lead = Date.parse(knownAt ?? '') - Date.parse(answeredAt ?? '')
  return lead > 0 && lead < longestCall
}
