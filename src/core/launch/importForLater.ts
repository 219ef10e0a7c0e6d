/** How long a part that is fetched for later lets other things go first. */
export interface Patience {
  /** Resolves when the student sees the part's place, or may have asked for it. Then only what she needs goes first. */
  whenExpected: Promise<void>
  /** Resolves when the student needs the part. */
  whenNeeded: Promise<void>
  /** The first tap may need the part. It goes before others that are for later, and also beside one that is needed. */
  isUrgent: boolean
}

/** Set while a part for later calls `import()`. */
let patience: Patience | undefined

export const getPatience = () => patience

/** Calls a function that imports a part which may not be needed yet. */
export function importForLater<Part>(importPart: () => Promise<Part>, itsPatience: Patience) {
  const before = patience
  patience = itsPatience
  try {
    return importPart()
  } finally {
    patience = before
  }
}

/**
 * Whoever waits for the module may import another one then, which belongs to the same part. Must be called before anybody
 * else waits for it: the callbacks of a promise run one right after another.
 */
export function passPatienceOn(module: Promise<unknown>, itsPatience: Patience | undefined) {
  const pass = () => {
    patience = itsPatience
    queueMicrotask(() => {
      patience = undefined
    })
  }
  module.then(pass, () => {})
}
