/**
 * No request takes this long. A reply that seems older than this is not late: the server's clock was set back, and
 * the reply must be accepted.
 */
const longestCallMs = 60_000

/**
 * Returns true if a reply is late because a newer one arrived first. Both arguments are server timestamps:
 * `answeredAt` is that of the reply, and `knownAt` that of the data we already have.
 */
export function isOvertaken(answeredAt: string | undefined, knownAt: string | undefined) {
  const leadMs = Date.parse(knownAt ?? '') - Date.parse(answeredAt ?? '')
  return leadMs > 0 && leadMs < longestCallMs
}
