import { isStorable } from '../frame/frameLimits'
import type { PageStorage, ShimConfig } from '../frame/frameProtocol'
import { createPost } from './postToHost'

const batchMs = 250

/** Gives the page a localStorage and a sessionStorage. In a frame without an origin, the browser's own ones throw. */
export function HtmlStorageShim(config: ShimConfig) {
  const post = createPost(config)
  const batch = new Map<string, string | null>()

  function flush() {
    if (batch.size) post({ type: 'storage', changes: Object.fromEntries(batch) })
    batch.clear()
  }

  function record(key: string, value: string | null) {
    // The host drops a whole batch for one entry that is too long, and the others would be lost with it.
    if (!isStorable(key, value)) return
    if (!batch.size) setTimeout(flush, batchMs)
    batch.set(key, value)
  }

  replace('localStorage', createStore(config.items, record))
  replace('sessionStorage', createStore({}))
  window.addEventListener('pagehide', flush)
  // The host removes a frame that starts to navigate, so at "pagehide" nobody would listen any more.
  window.addEventListener('beforeunload', flush, true)
}

function createStore(initial: PageStorage, onChange?: (key: string, value: string | null) => void): Storage {
  const items = new Map(Object.entries(initial))
  function removeItem(key: unknown) {
    if (items.delete(String(key))) onChange?.(String(key), null)
  }
  return {
    getItem: (key: unknown) => items.get(String(key)) ?? null,
    setItem(key: unknown, value: unknown) {
      items.set(String(key), String(value))
      onChange?.(String(key), String(value))
    },
    removeItem,
    clear() {
      for (const key of items.keys()) removeItem(key)
    },
    key: index => [...items.keys()][index] ?? null,
    get length() {
      return items.size
    },
  }
}

function replace(name: string, store: Storage) {
  try {
    Object.defineProperty(window, name, { value: store, configurable: true })
  } catch {}
}
