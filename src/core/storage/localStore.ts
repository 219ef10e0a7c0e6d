import type { z } from 'zod'

// The device's key-value store. It may be full, switched off or missing, and what it holds may be old or broken:
// a failed read is nothing, a failed write changes nothing.

const refusals: ((key: string) => boolean)[] = []

/** Names keys that this page writes no more, until it is loaded anew. */
export function refuseWrites(isRefused: (key: string) => boolean) {
  refusals.push(isRefused)
}

export function readText(key: string): string | null {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

/** True when the text was stored. */
export function writeText(key: string, text: string): boolean {
  if (refusals.some(isRefused => isRefused(key))) return false
  try {
    localStorage.setItem(key, text)
    return true
  } catch {
    return false
  }
}

/** The stored JSON value as the schema reads it, or null. */
export function readStored<Schema extends z.ZodType>(key: string, schema: Schema): z.output<Schema> | null {
  try {
    return schema.parse(JSON.parse(localStorage.getItem(key) ?? 'null'))
  } catch {
    return null
  }
}

/** True when the value was stored. */
export const writeStored = (key: string, value: unknown): boolean => writeText(key, JSON.stringify(value))

export function removeStored(key: string) {
  try {
    localStorage.removeItem(key)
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
