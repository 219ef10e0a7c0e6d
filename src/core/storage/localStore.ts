import type { z } from 'zod'

// Safe wrappers around localStorage, which may be full, disabled or missing, and may hold old or broken values. Nothing
// here throws for that: a failed read returns null, and a failed write returns false.

const refusals: ((key: string) => boolean)[] = []

/** Blocks writes to the keys that match the predicate, until the page is reloaded. */
export function refuseWrites(isRefused: (key: string) => boolean) {
  refusals.push(isRefused)
}

/** Returns false if the browser refuses localStorage. What seems to be missing there is no reason to delete anything. */
export function canReadStored(): boolean {
  try {
    localStorage.getItem('')
    return true
  } catch {
    return false
  }
}

export function readText(key: string): string | null {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

/** Returns true if the text was stored. */
export function writeText(key: string, text: string): boolean {
  if (!canReadStored() || refusals.some(isRefused => isRefused(key))) return false
  try {
    localStorage.setItem(key, text)
    return true
  } catch {
    return false
  }
}

/**
 * The schemas that are known to refuse a missing value. A failed parse is slow, and a list of books asks for hundreds of
 * keys that don't exist.
 */
const needsValue = new WeakSet<z.ZodType>()

/** Returns the stored JSON value parsed with the schema, or null if it is missing or invalid. */
export function readStored<Schema extends z.ZodType>(key: string, schema: Schema): z.output<Schema> | null {
  try {
    const text = localStorage.getItem(key)
    if (text === null && needsValue.has(schema)) return null
    const { success, data } = schema.safeParse(JSON.parse(text ?? 'null'))
    if (!success && text === null) needsValue.add(schema)
    return success ? data : null
  } catch {
    return null
  }
}

/** Stores the value as JSON. Returns true if it was stored. */
export const writeStored = (key: string, value: unknown): boolean => writeText(key, JSON.stringify(value))

export function removeStored(key: string) {
  try {
    if (canReadStored()) localStorage.removeItem(key)
  } catch {}
}

/** Returns the stored keys that begin with the prefix. */
export function storedKeys(prefix: string): string[] {
  try {
    return Object.keys(localStorage).filter(key => key.startsWith(prefix))
  } catch {
    return []
  }
}
