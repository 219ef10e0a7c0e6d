export interface Emitter<Value = void> {
  /** Adds the listener and returns its cleanup. It can be passed directly to `useSyncExternalStore`. */
  subscribe: (listener: (value: Value) => void) => () => void
  /** Calls the listeners in the order they were added. One that is added or removed meanwhile is not called. */
  emit: (value: Value) => void
  hasListeners: () => boolean
}

export function createEmitter<Value = void>(): Emitter<Value> {
  const listeners = new Set<(value: Value) => void>()
  return {
    subscribe(listener) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    emit(value) {
      for (const listener of [...listeners]) if (listeners.has(listener)) listener(value)
    },
    hasListeners: () => listeners.size > 0,
  }
}
