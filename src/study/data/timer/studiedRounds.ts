const listeners = new Set<() => void>()

/** Calls back whenever a focus phase has ended in which the student studied; answers a function that ends this. */
export function onRoundStudied(listener: () => void) {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}

export function announceRoundStudied() {
  for (const listener of [...listeners]) listener()
}
