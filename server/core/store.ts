import { existsSync, mkdirSync, readFileSync } from 'node:fs'
import { rename, writeFile } from 'node:fs/promises'
import path from 'node:path'

interface Store {
  /** What the last run left, or null. */
  read: () => unknown
  /** Writes the state as it is now, and resolves when it is on disk. Calls made meanwhile share the next write. */
  save: () => Promise<void>
}

/** Keeps the state in one file, which is always whole: a new version replaces the old in one step. */
export function createStore(file: string | null, state: () => unknown): Store {
  if (!file) return { read: () => null, save: async () => {} }
  mkdirSync(path.dirname(path.resolve(file)), { recursive: true })

  let writing: Promise<void> = Promise.resolve()
  let next: Promise<void> | null = null
  async function write() {
    next = null
    await writeFile(`${file}.new`, JSON.stringify(state()), { mode: 0o600 })
    await rename(`${file}.new`, file as string)
  }

  return {
    read: () => {
      if (!existsSync(file)) return null
      try {
        return JSON.parse(readFileSync(file, 'utf8'))
      } catch (error) {
        throw new Error(`${file} cannot be read; start with --fresh to begin anew.`, { cause: error })
      }
    },
    save: () => {
      if (!next) next = writing = writing.then(write, write)
      return next
    },
  }
}
