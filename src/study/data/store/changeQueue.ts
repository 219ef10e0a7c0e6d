let last: Promise<unknown> = Promise.resolve()

/**
 * Changes of the study data happen one after another, so that each reads what the one before it left. A change must
 * not wait for another one that it starts itself.
 */
export function inTurn<T>(change: () => Promise<T>): Promise<T> {
  const turn = last.then(change)
  last = turn.catch(() => {})
  return turn
}
